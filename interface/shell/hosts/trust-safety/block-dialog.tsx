/*
 * Asks before blocking a user and can report them in the same step. `confirm` runs `send` through
 * `useWrite`, which also supplies the error text for the dialog. `send` works in a fixed order:
 * block, update the shared block list, then report if the box is ticked.
 */
import { msg } from "@shared/i18n/msg";
import { buildContentReportRequest } from "@shared/support/reports";
import { useRef, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { type BlockTarget, useTrustSafety } from "../../../core/trust-safety/context";
import { ConfirmDialog } from "../../../kit/dialog/confirm-dialog";
import { Checkbox } from "../../../kit/fields/checkbox";
import { useWrite } from "../../../kit/use-write";
import { reportOnce } from "./report-once";
import "./block-dialog.css";

interface BlockUserDialogProps {
  open: boolean;
  target: BlockTarget;
  onExited?: () => void;
}

export function BlockUserDialog({ target, ...dialog }: BlockUserDialogProps) {
  const { userId, displayLabel, reportDraft } = target;
  const { t } = useTranslation();
  const { refreshBlocks, closeBlock } = useTrustSafety();
  const [alsoReport, setAlsoReport] = useState(false);
  const [running, setRunning] = useState(false);
  const { run, error } = useWrite(dialog.open);
  /** True once the user is blocked. If only the report has failed, the next attempt must not block again. */
  const isBlocked = useRef(false);

  async function send() {
    if (!isBlocked.current) {
      const answer = await window.trustSafety.blockUser(userId);
      // Set directly after the block call, before the list is updated. If a later step throws, the
      // next attempt skips this whole branch and goes on with the report.
      isBlocked.current = true;
      // Without a snapshot, the display label stands in for the username and the avatar is null,
      // so the list can show the entry at once.
      const { username = displayLabel, avatarUrl = null } = reportDraft?.context?.snapshot ?? {};
      await refreshBlocks({
        blocked: { userId, username, avatarUrl, blockedAt: answer?.blockedAt ?? new Date().toISOString() },
      });
    }
    // This dialog has no field for a reason, so a draft without one is sent as "harassment".
    if (alsoReport && reportDraft) {
      await reportOnce(buildContentReportRequest(reportDraft, reportDraft.reason ?? "harassment"));
    }
  }

  async function confirm() {
    setRunning(true);
    // Chosen before the write from the same values that `send` uses, so the message matches what
    // was done. The checkbox is disabled while running for the same reason.
    const done = alsoReport && reportDraft ? msg("User blocked and reported") : msg("User blocked");
    await run(send, { done, onDone: closeBlock });
    setRunning(false);
  }

  // Cancelling does nothing while a write runs, so the dialog stays open to show its result.
  return (
    <ConfirmDialog
      {...dialog}
      title={t("Block {{displayLabel}}?", { displayLabel })}
      message={
        <>
          <p>{t("You won't see their messages or profile in your feeds. They won't be notified.")}</p>
          {reportDraft && (
            <Checkbox
              className="block-dialog__report"
              label={t("Also report this user")}
              checked={alsoReport}
              disabled={running}
              onChange={(event) => setAlsoReport(event.target.checked)}
            />
          )}
        </>
      }
      tone="danger"
      confirmLabel={t("Block user")}
      isLoading={running}
      error={error}
      onConfirm={() => void confirm()}
      onCancel={() => running || closeBlock()}
    />
  );
}
