import { CHANNEL_MESSAGE_TEXT_MAX } from "@shared/teams/channel-messages";
import { type KeyboardEvent, useEffect, useLayoutEffect, useRef, useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { readDraft, useDraftText, writeDraft } from "../../data/drafts";
import { watchAccount } from "../../data/write-queue";
import { TextArea } from "../../kit/fields/text-area";
import { IconButton } from "../../kit/icon-button";
import { SendButton } from "../../kit/send-button";
import { useToast } from "../../kit/toasts/toast-provider";
import { offerUnsentText } from "../../kit/toasts/unsent-text";
import { confirmChannelMessageSend } from "../../messaging/data/send";
import type { ChannelMessageMeta } from "../model";
import "../../messaging/layout.css";
import "../../messaging/composer/composer.css";

/** All channels share one draft. It counts as unsaved work when the window closes. */
const DRAFT_KEY = "inbox-reply";
const setText = (text: string) => writeDraft(DRAFT_KEY, text);

/** Posts a new message in the channel. */
export function InboxChannelReply({ channel, isChosen }: { channel: ChannelMessageMeta; isChosen: boolean }) {
  const { teamId, channelId, channelName } = channel;
  const { t } = useTranslation();
  const { toast } = useToast();
  const authorId = useAuth().user?.id;
  const fieldRef = useRef<HTMLTextAreaElement>(null);
  const text = useDraftText(DRAFT_KEY);
  const [isSending, setSending] = useState(false);
  useEffect(() => () => setText(""), []);

  // The channel for which the text was typed. The text moves along when the user selects another notification, but not
  // when the selection changes by itself.
  const typedFor = useRef(channelId);
  useLayoutEffect(() => {
    if (typedFor.current !== channelId && !isChosen) {
      setText("");
    }
    typedFor.current = channelId;
  }, [channelId, isChosen]);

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
    const typed = readDraft(DRAFT_KEY);
    const isStillThere = typed.startsWith(text);
    if (isSent) {
      // Keep what was typed after the text that was sent.
      setText(isStillThere ? typed.slice(text.length).trimStart() : typed);
      toast.success(t("Reply sent"));
    } else {
      toast.error(t("Could not send reply"), isStillThere ? {} : offerUnsentText(toast, text));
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
      <TextArea
        ref={fieldRef}
        undoKey={channelId}
        rows={1}
        maxLength={CHANNEL_MESSAGE_TEXT_MAX}
        placeholder={label}
        aria-label={label}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={sendOnEnter}
      />
      <IconButton
        icon="at"
        label={t("Mention", { context: "action" })}
        size="md"
        onClick={() => {
          setText(`${text}@`);
          fieldRef.current?.focus();
        }}
      />
      <SendButton label={t("Send reply")} ready={isReady} onClick={send} />
    </div>
  );
}
