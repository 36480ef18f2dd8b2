import { type RefObject, useEffectEvent, useLayoutEffect, useState } from "react";
import {
  type AnchoredPopoverOptions,
  type AnchoredPopoverPosition,
  computeFloatingMenuPosition,
  DEFAULT_MAX_HEIGHT,
  type FloatingMenuPosition,
  resolveAnchoredPopover,
  resolveMenuPlacement,
} from "./placement";

type AnchorRef = Readonly<RefObject<Element | null>>;

/** The position of an element beside its anchor. Known before the first paint and updated until it closes. */
export function useAnchorPosition<Position>(
  open: boolean,
  anchorRef: AnchorRef,
  place: (anchor: DOMRect) => Position,
): Position | null {
  const [position, setPosition] = useState<Position | null>(null);
  const follow = useEffectEvent(() => {
    if (anchorRef.current) {
      setPosition(place(anchorRef.current.getBoundingClientRect()));
    }
  });
  useLayoutEffect(() => {
    if (!open) {
      return;
    }
    const update = () => follow();
    update();
    window.addEventListener("resize", update);
    // Scroll events of inner areas don't bubble, so listen in the capture phase.
    window.addEventListener("scroll", update, true);
    return () => {
      window.removeEventListener("resize", update);
      window.removeEventListener("scroll", update, true);
      setPosition(null);
    };
  }, [open]);
  return open ? position : null;
}

/** For menus with an exit animation, pass whether they are mounted as `open`. */
export const useFloatingMenuPosition = (
  open: boolean,
  anchorRef: AnchorRef,
  maxHeight = DEFAULT_MAX_HEIGHT,
  minWidth?: number,
): FloatingMenuPosition | null =>
  useAnchorPosition(open, anchorRef, (anchor) =>
    computeFloatingMenuPosition(anchor, window.innerHeight, maxHeight, minWidth),
  );

export const useAnchoredPopoverPosition = (
  open: boolean,
  anchorRef: AnchorRef,
  options?: AnchoredPopoverOptions,
): AnchoredPopoverPosition | null =>
  useAnchorPosition(open, anchorRef, (anchor) => resolveAnchoredPopover(anchor, options));

/** Whether a menu opens upwards or downwards. Its height is measured before the first paint. */
export function useMenuPlacement(mounted: boolean, triggerRef: AnchorRef, menuRef: AnchorRef): "up" | "down" {
  const [placement, setPlacement] = useState<"up" | "down">("down");
  useLayoutEffect(() => {
    const [trigger, menu] = [triggerRef.current, menuRef.current];
    if (mounted && trigger && menu) {
      const { height } = menu.getBoundingClientRect();
      setPlacement(resolveMenuPlacement(trigger.getBoundingClientRect(), height, window.innerHeight));
    }
  }, [mounted, triggerRef, menuRef]);
  return placement;
}
