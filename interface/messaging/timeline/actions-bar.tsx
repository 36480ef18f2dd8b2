import type { ChannelMessage } from "@shared/teams/channel-messages";
import { useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { IconButton } from "../../kit/icon-button";
import { useToast } from "../../kit/toasts/toast-provider";
import { Toolbar } from "../../kit/toolbar";
import { EmojiPickerPopover } from "../composer/emoji-popover";
import { canEditMessage } from "../conversation/message-menu";
import { isMessageActionable, isMessagePendingDelivery } from "../data/message-list";
import { useTimeline } from "./context";

/**
 * Contains a single button without an icon until the row is hovered or focused, because the whole bar takes most of the
 * time to draw a row.
 */
export function MessageActionsBar({ message, isApproached }: { message: ChannelMessage; isApproached: boolean }) {
  const { t } = useTranslation();
  const { actions } = useTimeline();
  return (
    <Toolbar className="msg__bar" label={t("Message actions")}>
      {isApproached && <QuickActions message={message} />}
      <IconButton
        icon={isApproached && "more"}
        label={t("More actions")}
        title
        aria-haspopup="menu"
        disabled={isMessagePendingDelivery(message)}
        onClick={(event) => actions.openMenu(event, message)}
      />
    </Toolbar>
  );
}

function QuickActions({ message }: { message: ChannelMessage }) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const timeline = useTimeline();
  const { actions } = timeline;
  const reactRef = useRef<HTMLButtonElement>(null);
  const [isPicking, setPicking] = useState(false);
  const disabled = !isMessageActionable(message);
  const markUnread = () =>
    actions.markUnread(message)
      ? toast.success(t("Marked as unread"))
      : toast.info(t("Cannot mark this message as unread."));
  return (
    <>
      <IconButton
        ref={reactRef}
        icon="smile"
        label={t("Add reaction")}
        title
        aria-expanded={isPicking}
        disabled={disabled}
        onClick={() => setPicking(!isPicking)}
      />
      {isPicking && (
        <EmojiPickerPopover
          anchorRef={reactRef}
          onSelect={(emoji) => actions.toggleReaction(message, emoji)}
          onClose={() => setPicking(false)}
        />
      )}
      <IconButton icon="mail" label={t("Mark unread")} title onClick={markUnread} />
      {canEditMessage(message, timeline) && (
        <IconButton
          icon="compose"
          label={t("Edit message")}
          title
          disabled={disabled}
          onClick={() => actions.openEdit(message)}
        />
      )}
    </>
  );
}
