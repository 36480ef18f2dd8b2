import { createElement } from "react";
import { type Mention, segmentMentionText } from "./text";
import "./mentions.css";

interface MentionTextProps {
  text: string;
  mentions: readonly Mention[];
  className?: string;
}

export const MentionText = ({ text, mentions, className }: MentionTextProps) =>
  createElement(
    "p",
    { className },
    ...segmentMentionText(text, mentions).map((segment) =>
      segment.type === "text"
        ? segment.value
        : createElement("span", { className: "mention-text", "data-user-id": segment.userId }, segment.value),
    ),
  );
