import { isLinkOpenModifier, openLinkExternally } from "../../app/links";
import { isMacPlatform } from "../../base/platform-keys";
import { resolveFigmaEmbedClickTarget } from "./figma-embed";

export interface ClickHandlers {
  onMentionClick?: (userId: string, mention: Element) => void;
  onLinkOpened: () => void;
}

export const findHoveredLink = (target: EventTarget | null): Element | null =>
  target instanceof Element ? target.closest("a[href]") : null;

/** Returns what a click does instead of moving the caret, or undefined. */
export function resolveRichTextClick(event: MouseEvent, { onMentionClick, onLinkOpened }: ClickHandlers) {
  const { target } = event;
  if (!(target instanceof Element)) {
    return null;
  }
  const designFile = resolveFigmaEmbedClickTarget(target);
  if (designFile) {
    return () => openLinkExternally(designFile);
  }
  const mention = target.closest("[data-mention-id]");
  const userId = mention?.getAttribute("data-mention-id")?.trim();
  if (mention && userId && onMentionClick) {
    return () => onMentionClick(userId, mention);
  }
  const link = findHoveredLink(target);
  return link && isLinkOpenModifier(event, isMacPlatform())
    ? () => openLinkExternally(link.getAttribute("href")) && onLinkOpened()
    : null;
}

export function handleRichTextEditorClick(event: MouseEvent, handlers: ClickHandlers): void {
  const act = resolveRichTextClick(event, handlers);
  // In read-only text, the browser would follow the link itself.
  if (act || findHoveredLink(event.target)) {
    event.preventDefault();
  }
  act?.();
}
