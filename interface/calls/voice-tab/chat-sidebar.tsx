import type { TeamCall } from "@shared/teams/calls";
import type { Channel } from "@shared/teams/channels";
import { useEffect, useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { Button, DialogCloseIcon } from "../../kit";
import { Conversation } from "../../messaging/conversation/conversation";
import { useConversation } from "../../messaging/conversation/use-conversation";
import { useVoiceSidebarDismiss } from "./use-sidebar-dismiss";
import "./chat-sidebar.css";

/** Any press on the stage closes the chat. What was typed waits for its next opening, and goes with the call. */
const unsentTexts = new WeakMap<TeamCall, string>();

interface ChatSidebarProps {
  call: TeamCall;
  channel: Channel;
  onClose: () => void;
}

export function VoiceChannelChatSidebar({ call, channel, onClose }: ChatSidebarProps) {
  const { t } = useTranslation();
  const panelRef = useRef<HTMLElement>(null);
  useVoiceSidebarDismiss(panelRef, onClose);
  const model = useConversation(channel, "voice");
  const { state } = model.composer;
  useEffect(() => {
    state.set({ draft: unsentTexts.get(call) ?? "" });
    return state.subscribe(() => unsentTexts.set(call, state.get().draft));
  }, [state, call]);

  const subtitle = channel.topic?.trim() || t("Text chat for this voice channel");
  return (
    <aside ref={panelRef} className="voice-chat" aria-label={`${channel.name} chat`}>
      <header>
        <div>
          <h2 className="clip">#{channel.name}</h2>
          <p className="clip" title={subtitle}>
            {subtitle}
          </p>
        </div>
        <Button
          variant="ghost"
          size="sm"
          className="ui-btn--icon"
          aria-label={t("Close channel chat")}
          onClick={onClose}
        >
          <DialogCloseIcon />
        </Button>
      </header>
      <Conversation model={model} />
    </aside>
  );
}
