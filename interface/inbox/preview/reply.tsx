import { CHANNEL_MESSAGE_TEXT_MAX } from "@shared/teams/channel-messages";
import { type KeyboardEvent, useRef, useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { watchAccount } from "../../data/write-queue";
import { Button, RdIcon, SendButton, useToast } from "../../kit";
import { confirmChannelMessageSend } from "../../messaging/data/send";
import type { ChannelMessageMeta } from "../model";
import "../../messaging/layout.css";
import "../../messaging/composer/composer.css";

/** Posts a new message in the channel, not an answer to one. */
export function InboxChannelReply({ channel, isChosen }: { channel: ChannelMessageMeta; isChosen: boolean }) {
  const { teamId, channelId, channelName } = channel;
  const { t } = useTranslation();
  const { toast } = useToast();
  const authorId = useAuth().user?.id;
  const fieldRef = useRef<HTMLTextAreaElement>(null);
  const [text, setText] = useState("");
  const [isSending, setSending] = useState(false);

  // The text follows the user to another channel. It must not follow a selection that has moved by itself.
  const [typedFor, setTypedFor] = useState(channelId);
  if (typedFor !== channelId) {
    setTypedFor(channelId);
    if (!isChosen) {
      setText("");
    }
  }

  const isReady = text.trim() !== "" && !isSending;
  async function send() {
    if (!isReady || !authorId) {
      return;
    }
    const isSameAccount = watchAccount();
    setSending(true);
    const isSent = await confirmChannelMessageSend({ teamId, channelId, authorId, text: text.trim() }).then(
      () => true,
      () => false,
    );
    setSending(false);
    if (!isSameAccount()) {
      return;
    }
    if (isSent) {
      // What was typed behind it meanwhile stays.
      setText((typed) => (typed.startsWith(text) ? typed.slice(text.length).trimStart() : typed));
      toast.success(t("Reply sent"));
    } else {
      toast.error(t("Could not send reply"));
    }
  }

  function sendOnEnter(event: KeyboardEvent) {
    if (event.key === "Enter" && !event.shiftKey && !event.nativeEvent.isComposing) {
      event.preventDefault();
      void send();
    }
  }

  const label = channelName ? t("Reply in #{{channelName}}...", { channelName }) : t("Reply...");
  return (
    <div className="composer composer__shell composer__row">
      <textarea
        ref={fieldRef}
        rows={1}
        maxLength={CHANNEL_MESSAGE_TEXT_MAX}
        placeholder={label}
        aria-label={label}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={sendOnEnter}
      />
      <Button
        variant="ghost"
        className="ui-btn--icon"
        aria-label={t("Mention")}
        onClick={() => {
          setText(`${text}@`);
          fieldRef.current?.focus();
        }}
      >
        <RdIcon name="at" size="sm" />
      </Button>
      <SendButton label={t("Send reply")} ready={isReady} onClick={send} />
    </div>
  );
}
