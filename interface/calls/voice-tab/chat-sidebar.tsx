import { english } from "@shared/i18n/msg";
import type { Channel } from "@shared/teams/channels";
import { useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { DialogCloseIcon } from "../../kit/dialog/modal-shell";
import { Conversation } from "../../messaging/conversation/conversation";
import { useConversation } from "../../messaging/conversation/use-conversation";
import { useVoiceSidebarDismiss } from "./use-sidebar-dismiss";
import "./chat-sidebar.css";

interface ChatSidebarProps {
  channel: Channel;
  onClose: () => void;
}

export function VoiceChannelChatSidebar({ channel, onClose }: ChatSidebarProps) {
  const { t } = useTranslation();
  const panelRef = useRef<HTMLElement>(null);
  useVoiceSidebarDismiss(panelRef, onClose);
  const model = useConversation(channel, "voice");

  const subtitle = channel.topic?.trim() || t("Text chat for this voice channel");
  return (
    <aside ref={panelRef} className="voice-chat" aria-label={english(`${channel.name} chat`)}>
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
