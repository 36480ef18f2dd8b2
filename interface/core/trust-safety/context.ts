import type { UserBlock } from "@shared/support/blocks";
import type { ContentReportDraft } from "@shared/support/reports";
import { provided } from "../../base/provided";

export interface BlockTarget {
  userId: string;
  displayLabel: string;
  /** If set, the dialog also offers to report the user. */
  reportDraft: ContentReportDraft | null;
}

/** The change that the service has confirmed. It stays valid if the list can't be reloaded. */
export interface BlockChange {
  blocked?: UserBlock;
  unblockedUserId?: string;
}

interface TrustSafety {
  blocks: readonly UserBlock[];
  blockedUserIds: ReadonlySet<string>;
  blocksLoading: boolean;
  /** Only set if no list was ever loaded. */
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
