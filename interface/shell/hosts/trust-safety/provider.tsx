/*
 * Provides the user's own block list and the actions that open and close the report and block
 * dialogs, and renders both dialogs next to `children`. A draft or target that isn't null means
 * that its dialog is open, so closing is setting it to null. The dialogs take the same actions
 * from the context, and an account session reset closes both.
 */
import { toBlockedUserIdSet } from "@shared/support/blocks";
import type { ContentReportDraft } from "@shared/support/reports";
import { type ReactNode, useEffect, useMemo, useState } from "react";
import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import { OWN_BLOCKS, ownBlocks } from "../../../core/trust-safety/blocks";
import {
  type BlockChange,
  type BlockTarget,
  TrustSafetyContext,
  useTrustSafety,
} from "../../../core/trust-safety/context";
import { useResource } from "../../../data/resource";
import { subscribeAccountSessionReset } from "../../../data/session-buses";
import { RetainWhileClosing } from "../../../kit/dialog/retain-while-closing";

const reportCode = lazyModule(() => import("./report-dialog"));
const blockCode = lazyModule(() => import("./block-dialog"));

export function TrustSafetyProvider({ children }: { children: ReactNode }) {
  const [reportDraft, setReportDraft] = useState<ContentReportDraft | null>(null);
  const [blockTarget, setBlockTarget] = useState<BlockTarget | null>(null);
  const list = useResource(ownBlocks, OWN_BLOCKS);
  const { data: blocks, refresh } = list;
  const blocksLoading = list.isLoading || list.isRefreshing;
  const blocksError = list.isUnavailable ? list.error : null;
  const blockedUserIds = useMemo(() => toBlockedUserIdSet(blocks), [blocks]);

  // Memoized so that the actions keep their identity while `refresh` does. Otherwise the session
  // subscription below would be renewed on each render.
  const actions = useMemo(
    () => ({
      refreshBlocks({ blocked, unblockedUserId }: BlockChange = {}) {
        const changedId = blocked?.userId ?? unblockedUserId;
        // Removing the old entry first prevents duplicates. With A and B in the list, blocking B
        // again gives A and the new B, and unblocking A leaves B. For an unblock, `concat` gets an
        // empty array and adds nothing.
        if (changedId) {
          ownBlocks.commit((before) => before.filter(({ userId }) => userId !== changedId).concat(blocked ?? []));
        }
        // Runs after a local change too, and is returned so that callers can wait for it. Without
        // an argument, this is all that happens.
        return refresh();
      },
      openReport: setReportDraft,
      closeReport: () => setReportDraft(null),
      openBlockUser: (userId: string, displayLabel: string, draft: ContentReportDraft | null = null) =>
        setBlockTarget({ userId, displayLabel, reportDraft: draft }),
      closeBlock: () => setBlockTarget(null),
    }),
    [refresh],
  );

  useEffect(
    () =>
      subscribeAccountSessionReset(() => {
        actions.closeReport();
        actions.closeBlock();
      }),
    [actions],
  );

  const value = useMemo(
    () => ({ blocks, blockedUserIds, blocksLoading, blocksError, reportDraft, blockTarget, ...actions }),
    [blocks, blockedUserIds, blocksLoading, blocksError, reportDraft, blockTarget, actions],
  );
  return (
    <TrustSafetyContext value={value}>
      {children}
      <TrustSafetyOverlays />
    </TrustSafetyContext>
  );
}

/**
 * Has to be rendered inside the context, because it reads the open dialogs from there. The block
 * dialog has a `key`, so another user starts with a fresh checkbox and a fresh `isBlocked`. The
 * report dialog has none and resets its form itself when the draft changes.
 */
function TrustSafetyOverlays() {
  const { reportDraft, blockTarget } = useTrustSafety();
  const report = useLazyModule(reportCode, reportDraft !== null);
  const block = useLazyModule(blockCode, blockTarget !== null);
  return (
    <>
      <RetainWhileClosing live={reportDraft !== null}>
        {report && reportDraft && <report.ReportContentDialog open draft={reportDraft} />}
      </RetainWhileClosing>
      <RetainWhileClosing live={blockTarget !== null}>
        {block && blockTarget && <block.BlockUserDialog key={blockTarget.userId} open target={blockTarget} />}
      </RetainWhileClosing>
    </>
  );
}
