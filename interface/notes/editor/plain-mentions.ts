import type { MentionUser } from "../../kit/mentions/people";
import { segmentMentionText } from "../../kit/mentions/text";
import { MENTION_CLASSES } from "./sanitize";

/** The attributes of a stored mention. */
export const mentionAttributes = (id: string | null, label: string | null): Record<string, string> => ({
  class: MENTION_CLASSES.join(" "),
  "data-type": "mention",
  ...(id && { "data-mention-id": id, "data-id": id }),
  ...(label && { "data-label": label }),
  "data-mention-suggestion-char": "@",
});

/** Nobody means more people than that. Tens of thousands of mentions would stop the window for seconds. */
const MAX_MENTIONS = 1000;

const LEFT_ALONE = "a, span[data-type], span[data-mention-id], span.mention-text";

/** Turns each "@username" into a mention. Returns the same HTML if there is none, or far too many. */
export function wrapPlainMentionTokens(html: string, users: readonly MentionUser[]): string {
  if (users.length === 0 || !html.includes("@")) {
    return html;
  }
  const known = users.map(({ id, username }) => ({ userId: id, username: username.trim() }));
  const page = new DOMParser().parseFromString(html, "text/html");
  const walker = page.createTreeWalker(page.body, NodeFilter.SHOW_TEXT);
  const replacements: [Text, (string | Element)[]][] = [];
  let count = 0;
  while (walker.nextNode()) {
    const text = walker.currentNode;
    if (!(text instanceof Text) || !text.data.includes("@") || text.parentElement?.closest(LEFT_ALONE)) {
      continue;
    }
    const parts = segmentMentionText(text.data, known).map((segment, index, segments) => {
      const beginsWord = /(^|[\s(["“])$/.test(segments[index - 1]?.value ?? "");
      if (segment.type === "text" || !beginsWord) {
        return segment.value;
      }
      count += 1;
      if (count > MAX_MENTIONS) {
        return segment.value;
      }
      const username = known.find(({ userId }) => userId === segment.userId)?.username ?? null;
      const mention = page.createElement("span");
      for (const [name, value] of Object.entries(mentionAttributes(segment.userId, username))) {
        mention.setAttribute(name, value);
      }
      mention.textContent = `@${username}`;
      return mention;
    });
    if (parts.some((part) => typeof part !== "string")) {
      replacements.push([text, parts]);
    }
  }
  if (count === 0 || count > MAX_MENTIONS) {
    return html;
  }
  for (const [text, parts] of replacements) {
    // One after another, because a long text has more parts than a call can have arguments.
    for (const part of parts) {
      text.before(part);
    }
    text.remove();
  }
  return page.body.innerHTML;
}
