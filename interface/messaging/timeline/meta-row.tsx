import { counted } from "@shared/common/counted";
import type { ChannelMessage } from "@shared/teams/channel-messages";
import { use } from "react";
import { useTranslation } from "../../base/i18n";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { Button } from "../../kit/button";
import { RowTitleContext } from "../../kit/rows/row-title";
import { useToast } from "../../kit/toasts/toast-provider";
import { groupMessageReactions } from "../data/reactions";
import { useTimeline } from "./context";
import type { ReadReceiptAnchor } from "./rows";

const VISIBLE_READERS = 3;

/** Below a message: an error with "Retry", the reactions, and who has read it. */
export function MessageMetaRow({ message, receipt }: { message: ChannelMessage; receipt: ReadReceiptAnchor | null }) {
  const { t } = useTranslation();
  const { actions } = useTimeline();
  const hasFailed = message.deliveryStatus === "failed";
  const hasReactions = Boolean(message.reactions?.length);
  return (
    (hasFailed || hasReactions || receipt) && (
      <div className="msg__meta">
        {hasFailed && (
          <p className="msg__failed">
            {t("Failed to send")}
            <Button variant="ghost" size="sm" onClick={() => actions.retry(message)}>
              {t("Retry")}
            </Button>
          </p>
        )}
        {hasReactions && <MessageReactions message={message} />}
        {receipt && <ReadReceiptRow {...receipt} />}
      </div>
    )
  );
}

function MessageReactions({ message }: { message: ChannelMessage }) {
  const { t } = useTranslation();
  const { currentUserId, actions } = useTimeline();
  const textId = use(RowTitleContext);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for form controls
    <div className="msg__reacts" role="group" aria-label={t("Message reactions")}>
      {groupMessageReactions(message).map(({ emoji, userIds }) => (
        <button
          key={emoji}
          type="button"
          aria-label={`${emoji} ${counted(userIds.length, "reaction")}`}
          aria-describedby={textId}
          aria-pressed={userIds.includes(currentUserId)}
          onClick={() => actions.toggleReaction(message, emoji)}
        >
          <span aria-hidden="true">{emoji}</span>
          {userIds.length}
        </button>
      ))}
    </div>
  );
}

const READER_LIST = new Intl.ListFormat("en-US");

function ReadReceiptRow({ readerIds, allSeen }: ReadReceiptAnchor) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { memberNames, memberAvatars } = useTimeline();
  const sentence = `Read by ${READER_LIST.format(readerIds.map((id) => memberNames.get(id) ?? "Someone"))}`;
  return (
    <button type="button" className="msg__seen" title={sentence} onClick={() => toast.info(sentence)}>
      {readerIds.slice(0, VISIBLE_READERS).map((id) => (
        <MemberAvatar key={id} size="xs" seed={id} name={memberNames.get(id) ?? id} avatarUrl={memberAvatars.get(id)} />
      ))}
      {readerIds.length > VISIBLE_READERS && <span aria-hidden="true">+{readerIds.length - VISIBLE_READERS}</span>}
      <span aria-hidden="true">{allSeen ? t("Seen") : t("Seen by")}</span>
      <span className="sr">{sentence}</span>
    </button>
  );
}
