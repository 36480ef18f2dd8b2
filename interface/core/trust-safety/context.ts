import type { UserBlock } from "@shared/support/blocks";
import type { ContentReportDraft } from "@shared/support/reports";
import { provided } from "../../base/provided";

export interface BlockTarget {
  userId: string;
  displayLabel: string;
  /** With it the dialog offers to report the user too. */
  reportDraft: ContentReportDraft | null;
}

/** What the caller has just done at the service. It holds even when the list can't be reloaded. */
export interface BlockChange {
  blocked?: UserBlock;
  unblockedUserId?: string;
}

interface TrustSafety {
  blocks: readonly UserBlock[];
  blockedUserIds: ReadonlySet<string>;
  blocksLoading: boolean;
  /** Only while nothing is known: a list that was loaded outlasts a failed reload. */
  blocksError: string | null;
  refreshBlocks: (change?: BlockChange) => Promise<void>;
  reportDraft: ContentReportDraft | null;
  openReport: (draft: ContentReportDraft) => void;
  closeReport: () => void;
  blockTarget: BlockTarget | null;
  openBlockUser: (userId: string, displayLabel: string, draft?: ContentReportDraft | null) => void;
  closeBlock: () => void;
}

export const [TrustSafetyContext, useTrustSafety] = provided<TrustSafety>("useTrustSafety", "TrustSafetyProvider");
