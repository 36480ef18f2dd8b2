import { type RefObject, useCallback, useEffect, useEffectEvent, useReducer, useState } from "react";
import { anchoredPopoverStyle } from "../../../kit/floating/anchored-dialog-popover";
import {
  type AnchoredPopoverPosition,
  resolveAnchoredPopover,
  VIEWPORT_PADDING,
} from "../../../kit/floating/placement";
import { useLayer } from "../../../kit/layers";

export const MENTION_POPOVER_WIDTH = 280;
export const MENTION_POPOVER_ESTIMATED_HEIGHT = 148;

/** The mention that was clicked, and its position. Spread `popover` on the card. */
export function useMentionCard() {
  const [clicked, setClicked] = useState<{ userId: string; anchorRect: DOMRect } | null>(null);
  const onMentionClick = useCallback(
    (userId: string, mention: Element) => setClicked({ userId, anchorRect: mention.getBoundingClientRect() }),
    [],
  );
  const onClose = useCallback(() => setClicked(null), []);
  return {
    userId: clicked?.userId ?? null,
    onMentionClick,
    popover: { open: clicked !== null, anchorRect: clicked?.anchorRect ?? null, onClose },
  };
}

/** Closes the card when anything scrolls, because it can't follow its mention. */
export function useMentionPopoverAnchor(
  open: boolean,
  anchorRect: DOMRect | null,
  onClose: () => void,
  panelRef: Readonly<RefObject<HTMLElement | null>>,
): AnchoredPopoverPosition | null {
  const active = open && anchorRect !== null;
  const [, placeAgain] = useReducer((count: number) => count + 1, 0);

  useLayer(active, {
    elements: [panelRef],
    onEscape: onClose,
    onOutsidePress({ target }) {
      // Clicking another mention moves the card there instead of closing it.
      if (!(target instanceof Element && target.closest("[data-mention-id]"))) {
        onClose();
      }
    },
  });

  const scrolled = useEffectEvent(({ target }: Event) => {
    if (!(target instanceof Node && panelRef.current?.contains(target))) {
      onClose();
    }
  });
  useEffect(() => {
    if (!active) {
      return;
    }
    const listening = new AbortController();
    const { signal } = listening;
    window.addEventListener("scroll", (event) => scrolled(event), { capture: true, signal });
    window.addEventListener("resize", placeAgain, { signal });
    return () => listening.abort();
  }, [active]);

  return active
    ? resolveAnchoredPopover(anchorRect, {
        align: "start",
        panelWidth: MENTION_POPOVER_WIDTH,
        estimatedHeight: MENTION_POPOVER_ESTIMATED_HEIGHT,
      })
    : null;
}

export const mentionPopoverStyle = (position: AnchoredPopoverPosition) => ({
  ...anchoredPopoverStyle(position),
  width: MENTION_POPOVER_WIDTH,
  maxHeight: `calc(100vh - ${(position.bottom ?? position.top) + VIEWPORT_PADDING}px)`,
});
