import type { ReactNode } from "react";
import type { ConversationModel } from "../conversation/use-conversation";

export interface ChannelSidebarProps {
  conversation: ConversationModel;
  resizeHandle: ReactNode;
  onClose: () => void;
}
