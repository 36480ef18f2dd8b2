import type { ChannelMessage } from "@shared/teams/channel-messages";
import { useTranslation } from "../../base/i18n";
import { useStateCell } from "../../base/state-cell";
import { MediaPreviewModal } from "../../core/attachments/preview-modal";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { RetainWhileClosing } from "../../kit/dialog/retain-while-closing";
import { ContextMenu } from "../../kit/menus/context-menu";
import { fetchAttachmentPreviewBytes } from "../data/attachment-bytes";
import { groupMessageReactions } from "../data/reactions";
import { useTimeline } from "../timeline/context";
import type { useTeamMessageActions } from "./use-message-actions";

/** Rendered by the conversation, because the message's row may be removed while scrolling. */
export function TeamMessageActionOverlays({ actions, menu }: ReturnType<typeof useTeamMessageActions>) {
  const { t } = useTranslation();
  const { opened } = actions;
  const { reactionsTarget, previewTarget, deleteTarget } = useStateCell(opened);
  return (
    <>
      <ContextMenu {...menu.state} onClose={menu.close} returnFocusRef={menu.returnFocusRef} />
      <RetainWhileClosing live={reactionsTarget !== null}>
        {reactionsTarget && (
          <MessageReactionsDialog message={reactionsTarget} onClose={() => opened.set({ reactionsTarget: null })} />
        )}
      </RetainWhileClosing>
      <RetainWhileClosing live={previewTarget !== null}>
        {previewTarget && (
          <MediaPreviewModal
            attachment={previewTarget}
            fetchPreviewBytes={fetchAttachmentPreviewBytes}
            onDownload={() => actions.download(previewTarget)}
            onClose={() => opened.set({ previewTarget: null })}
          />
        )}
      </RetainWhileClosing>
      <ConfirmDialog
        open={deleteTarget !== null}
        title={t("Delete message?")}
        message={t("This can't be undone.")}
        confirmLabel={t("Delete message")}
        tone="danger"
        onConfirm={actions.confirmDelete}
        onCancel={() => opened.set({ deleteTarget: null })}
      />
    </>
  );
}

interface MessageReactionsDialogProps {
  open?: boolean;
  message: ChannelMessage;
  onClose: () => void;
  onExited?: () => void;
}

function MessageReactionsDialog({ open = true, message, ...closing }: MessageReactionsDialogProps) {
  const { t } = useTranslation();
  const { memberNames } = useTimeline();
  const nameOf = (userId: string) =>
    (userId === message.authorId && message.authorName) || (memberNames.get(userId) ?? t("Unknown member"));
  const groups = groupMessageReactions(message).sort(
    (a, b) => b.userIds.length - a.userIds.length || a.emoji.localeCompare(b.emoji),
  );
  return (
    <ModalShell wide open={open} title={t("Reactions")} {...closing}>
      <ul className="reactions-list">
        {groups.map(({ emoji, userIds }) => (
          <li key={emoji}>
            <span aria-hidden="true">{emoji}</span>
            <b className="num">{userIds.length}</b>
            <bdi>
              {userIds
                .map(nameOf)
                .sort((a, b) => a.localeCompare(b, undefined, { sensitivity: "base" }))
                .join(", ")}
            </bdi>
          </li>
        ))}
      </ul>
    </ModalShell>
  );
}
