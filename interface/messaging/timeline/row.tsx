import { english } from "@shared/i18n/msg";
import type { ChannelMessage, ChannelMessageReplyPreview } from "@shared/teams/channel-messages";
import { memo, useId, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { useTrustSafety } from "../../core/trust-safety/context";
import { classNames } from "../../kit/class-names";
import { formatDateDividerLabel, formatMessageShortTime, formatMessageTimestamp } from "../../kit/dates/format";
import { useTodayKey } from "../../kit/dates/use-today-key";
import { RdIcon } from "../../kit/rd-icon";
import { RowTitleContext } from "../../kit/rows/row-title";
import { clampReplyText } from "../data/excerpts";
import { isMessagePendingDelivery } from "../data/message-list";
import { leaving } from "../text/links";
import { MessageBodyText } from "../text/message-text";
import { MessageActionsBar } from "./actions-bar";
import { MessageAttachments, MessageDriveLinks } from "./attachments";
import { useTimeline } from "./context";
import { MessageInlineEditor } from "./inline-editor";
import { MessageMetaRow } from "./meta-row";
import type { ReadReceiptAnchor, TimelineRow } from "./rows";
import "../../kit/here-line.css";
import "./row.css";

interface MessageTimelineRowProps extends TimelineRow {
  isFocused: boolean;
  isEditing: boolean;
  receipt: ReadReceiptAnchor | null;
}

export const MessageTimelineRow = memo(function MessageTimelineRow(row: MessageTimelineRowProps) {
  const { message, startsGroup, isEditing } = row;
  const { currentUserId, announcementChannel, memberAvatars, actions, ...timeline } = useTimeline();
  const { authorId, authorName, text, mentions, editedAt, replyPreview, attachments, driveLinks } = message;
  const [isApproached, setApproached] = useState(false);
  const isPending = isMessagePendingDelivery(message);
  const textId = useId();
  /** The buttons of all messages have the same names, so they refer to the text. */
  const describedBy = text.trim() ? textId : undefined;
  const edited = editedAt && <MessageEditedLabel editedAt={editedAt} />;
  return (
    <>
      {row.isFirstUnread && <MessageTimelineNewDivider />}
      {row.startsDay && <MessageTimelineDateDivider iso={message.createdAt} />}
      <article
        className={classNames(
          "msg",
          !startsGroup && "msg--line",
          announcementChannel && "msg--announcement",
          mentions.some(({ userId }) => userId === currentUserId) && "msg--mention",
          row.isFocused && "msg--focused",
          isEditing && "msg--editing",
          isPending && "msg--pending",
        )}
        data-message-id={message.id}
        aria-busy={isPending || undefined}
        // React reports no "enter" for a row that moves under a resting pointer.
        onPointerOver={() => setApproached(true)}
        onFocus={() => setApproached(true)}
        onContextMenu={(event) => isEditing || actions.openMenu(event, message)}
      >
        <div className="msg__gutter">
          {startsGroup ? (
            <MemberAvatar size="md" seed={authorId} name={authorName} avatarUrl={memberAvatars.get(authorId)} />
          ) : (
            <MessageTime message={message} inGutter />
          )}
        </div>
        <div className="msg__col">
          {startsGroup && (
            <p className="msg__by">
              <bdi className="clip">{authorName}</bdi>
              <MessageTime message={message} />
              {edited}
            </p>
          )}
          <div className="msg__body">
            {replyPreview && <MessageReplyQuote preview={replyPreview} />}
            {isEditing ? (
              <MessageInlineEditor />
            ) : (
              <>
                {text.trim() && (
                  <div id={textId} className="msg__text">
                    <MessageBodyText {...timeline} text={text} mentions={mentions} currentUserId={currentUserId} />
                    {!startsGroup && edited}
                  </div>
                )}
                {attachments.length > 0 && <MessageAttachments attachments={attachments} />}
                <MessageDriveLinks driveLinks={driveLinks} />
                <RowTitleContext value={describedBy}>
                  <MessageMetaRow message={message} receipt={row.receipt} />
                </RowTitleContext>
              </>
            )}
          </div>
        </div>
        {!isEditing && (
          <RowTitleContext value={describedBy}>
            <MessageActionsBar message={message} isApproached={isApproached} />
          </RowTitleContext>
        )}
      </article>
    </>
  );
});

/** There is no space for "AM" or "PM". The line with the author shows it. */
function MessageTime({ message: { createdAt }, inGutter }: { message: ChannelMessage; inGutter?: boolean }) {
  const time = formatMessageShortTime(createdAt);
  return (
    <time dateTime={createdAt} title={formatMessageTimestamp(createdAt)}>
      {(inGutter && /\p{Nd}+[:.]\p{Nd}+/u.exec(time)?.[0]) || time}
    </time>
  );
}

function MessageEditedLabel({ editedAt }: { editedAt: string }) {
  const tooltip = `Edited ${formatMessageTimestamp(editedAt)}`;
  return (
    <span className="msg__edited" role="note" title={tooltip}>
      <RdIcon name="compose" size="sm" />
      {english("edited")}
    </span>
  );
}

function MessageReplyQuote({ preview }: { preview: ChannelMessageReplyPreview }) {
  const { blockedUserIds } = useTrustSafety();
  const { memberAvatars, onJumpToMessage } = useTimeline();
  const { messageId, authorId = messageId, authorName = "Someone" } = preview;
  if (preview.deleted || blockedUserIds.has(authorId)) {
    return <p className="msg__quote">{english("Original message unavailable")}</p>;
  }
  const text = clampReplyText(preview.text);
  return (
    <button type="button" className="msg__quote" onClick={leaving(() => onJumpToMessage(messageId))}>
      <MemberAvatar size="xs" seed={authorId} name={authorName} avatarUrl={memberAvatars.get(authorId)} />
      <span className="sr">{english(`Reply to ${authorName}: ${text}. Jump to message`)}</span>
      <bdi className="clip" aria-hidden="true">
        {authorName}
      </bdi>
      <bdi className="clip" aria-hidden="true">
        {text}
      </bdi>
    </button>
  );
}

function MessageTimelineDateDivider({ iso }: { iso: string }) {
  // At midnight, "Today" becomes "Yesterday".
  useTodayKey();
  const label = formatDateDividerLabel(iso);
  return (
    // biome-ignore lint/a11y/useSemanticElements: an `<hr>` can't contain a label
    <div className="day-divider" role="separator" aria-label={label}>
      {label}
    </div>
  );
}

function MessageTimelineNewDivider() {
  const { t } = useTranslation();
  return (
    // biome-ignore lint/a11y/useSemanticElements: an `<hr>` can't contain a label
    <div className="new-divider" role="separator" aria-label={t("New messages")}>
      <span className="ui-here" />
      {t("New")}
    </div>
  );
}
