import { clamp } from "@shared/common/clamp";

/** What floats keeps this distance from the window's edges. */
export const VIEWPORT_PADDING = 8;
export const MENU_GAP = 4;
export const DEFAULT_MAX_HEIGHT = 240;
const LEAST_MAX_HEIGHT = 120;
const POPOVER_GAP = 8;
const DEFAULT_MIN_HEIGHT = 120;

type Side = "below" | "above";
type VerticalEdges = Pick<DOMRectReadOnly, "top" | "bottom">;
type HorizontalEdges = Pick<DOMRectReadOnly, "left" | "right">;

const roomAround = (anchor: VerticalEdges, bottomEdge: number, padding = VIEWPORT_PADDING) => ({
  below: bottomEdge - anchor.bottom - padding,
  above: anchor.top - padding,
});

/** Below, unless there is too little room and more of it above. */
const chooseSide = (room: Readonly<Record<Side, number>>, enough: number): Side =>
  room.below >= enough || room.below >= room.above ? "below" : "above";

export function clampFloatingPopoverLeft(
  anchor: HorizontalEdges,
  width: number,
  margin = VIEWPORT_PADDING,
  viewportWidth = window.innerWidth,
): number {
  const left = Math.max(margin, anchor.left);
  return left + width <= viewportWidth - margin
    ? left
    : clamp(anchor.right - width, margin, viewportWidth - width - margin);
}

export interface FloatingMenuPosition {
  /** Above the anchor it is the menu's lower edge: `transform` lifts the menu by its own height. */
  top: number;
  left: number;
  width: number;
  maxHeight: number;
  placement: Side;
  transform?: "translateY(-100%)";
}

/** A menu, a list or a panel that hangs from a control and scrolls when it is too high. */
export function computeFloatingMenuPosition(
  anchor: VerticalEdges & Pick<DOMRectReadOnly, "left" | "width"> & Partial<HorizontalEdges>,
  viewportHeight: number,
  maxHeight = DEFAULT_MAX_HEIGHT,
  minWidth?: number,
  viewportWidth = window.innerWidth,
): FloatingMenuPosition {
  const room = roomAround(anchor, viewportHeight);
  const placement = chooseSide(room, Math.min(maxHeight, LEAST_MAX_HEIGHT));
  const { left, width } = anchor;
  const across =
    minWidth === undefined
      ? { left, width }
      : fitWidth({ left, right: anchor.right ?? left + width }, Math.max(width, minWidth), viewportWidth);
  return {
    ...across,
    maxHeight: clamp(room[placement] - MENU_GAP, LEAST_MAX_HEIGHT, maxHeight),
    placement,
    ...(placement === "below"
      ? { top: anchor.bottom + MENU_GAP }
      : { top: anchor.top - MENU_GAP, transform: "translateY(-100%)" }),
  };
}

function fitWidth(anchor: HorizontalEdges, wanted: number, viewportWidth: number) {
  const width = Math.min(wanted, viewportWidth - 2 * VIEWPORT_PADDING);
  return { width, left: clampFloatingPopoverLeft(anchor, width, VIEWPORT_PADDING, viewportWidth) };
}

/** A panel whose size is known. `top` is its upper edge on either side. */
export function computeAnchoredPopoverPosition(
  anchor: VerticalEdges & HorizontalEdges,
  width: number,
  height: number,
  viewportWidth = window.innerWidth,
  viewportHeight = window.innerHeight,
  margin = VIEWPORT_PADDING,
  bottomInset = 0,
): { top: number; left: number; placement: Side } {
  const bottomEdge = viewportHeight - bottomInset;
  const tops = { below: anchor.bottom + MENU_GAP, above: anchor.top - MENU_GAP - height };
  const chosen = chooseSide(roomAround(anchor, bottomEdge, margin), height);
  const fits = chosen === "below" ? tops.below + height <= bottomEdge - margin : tops.above >= margin;
  const other = chosen === "below" ? "above" : "below";
  const placement = fits ? chosen : other;
  return {
    top: clamp(tops[placement], margin, bottomEdge - height - margin),
    left: clampFloatingPopoverLeft(anchor, width, margin, viewportWidth),
    placement,
  };
}

export type PopoverAlign = "start" | "center" | "end";

export interface AnchoredPopoverPosition {
  /** Counts below the anchor only. */
  top: number;
  /** From the window's lower edge, above the anchor only. */
  bottom?: number;
  left: number;
  transform: "none" | "translateX(-50%)" | "translateX(-100%)";
  placement: Side;
}

export interface AnchoredPopoverOptions {
  align?: PopoverAlign;
  panelWidth?: number;
  estimatedHeight?: number;
}

/** A panel that is as high as its content and grows away from its anchor. */
export function resolveAnchoredPopover(
  anchor: VerticalEdges & HorizontalEdges,
  { align = "end", panelWidth = 240, estimatedHeight = 220 }: AnchoredPopoverOptions = {},
  viewportWidth = window.innerWidth,
  viewportHeight = window.innerHeight,
): AnchoredPopoverPosition {
  const placement = chooseSide(roomAround(anchor, viewportHeight), Math.min(estimatedHeight, DEFAULT_MIN_HEIGHT));
  return {
    ...resolveAnchoredPopoverHorizontal(anchor, align, panelWidth, viewportWidth),
    placement,
    ...(placement === "below"
      ? { top: anchor.bottom + POPOVER_GAP }
      : { top: 0, bottom: viewportHeight - anchor.top + POPOVER_GAP }),
  };
}

export function resolveAnchoredPopoverHorizontal(
  anchor: HorizontalEdges,
  align: PopoverAlign,
  panelWidth: number,
  viewportWidth: number,
): Pick<AnchoredPopoverPosition, "left" | "transform"> {
  const farEdge = viewportWidth - VIEWPORT_PADDING;
  switch (align) {
    case "center": {
      const half = panelWidth / 2;
      const centre = (anchor.left + anchor.right) / 2;
      return { left: clamp(centre, VIEWPORT_PADDING + half, farEdge - half), transform: "translateX(-50%)" };
    }
    case "end":
      return { left: Math.max(anchor.right, VIEWPORT_PADDING + panelWidth), transform: "translateX(-100%)" };
    case "start":
      return { left: Math.min(anchor.left, farEdge - panelWidth), transform: "none" };
  }
}

const BELOW_ANCHOR_GAP = 6;

/** A panel of known size that never changes sides: where room is short it is pushed back over its anchor. */
export const placeBelowAnchor = (
  anchor: Pick<DOMRectReadOnly, "bottom" | "left">,
  { width, height }: Pick<DOMRectReadOnly, "width" | "height">,
  viewportWidth = window.innerWidth,
  viewportHeight = window.innerHeight,
): { top: number; left: number } => ({
  top: clamp(anchor.bottom + BELOW_ANCHOR_GAP, VIEWPORT_PADDING, viewportHeight - height - VIEWPORT_PADDING),
  left: clamp(anchor.left, VIEWPORT_PADDING, viewportWidth - width - VIEWPORT_PADDING),
});

/** For a menu drawn in its trigger's own container. */
export function resolveMenuPlacement(
  trigger: VerticalEdges,
  menuHeight: number,
  viewportHeight: number,
): "up" | "down" {
  const room = roomAround(trigger, viewportHeight, 0);
  return room.below < menuHeight + POPOVER_GAP && room.above > room.below ? "up" : "down";
}

/** Known before the menu is drawn, so that it never jumps. */
const CONTEXT_MENU_WIDTH_ESTIMATE = 240;
const CONTEXT_MENU_ITEM_HEIGHT = 30;
const CONTEXT_MENU_EDGE_GAP = 16;

export const placeContextMenu = (
  { x, y }: { x: number; y: number },
  actionCount: number,
  viewportWidth = window.innerWidth,
  viewportHeight = window.innerHeight,
): { left: number; top: number } => ({
  left: clamp(x, 0, viewportWidth - CONTEXT_MENU_WIDTH_ESTIMATE),
  top: clamp(y, 0, viewportHeight - actionCount * CONTEXT_MENU_ITEM_HEIGHT - CONTEXT_MENU_EDGE_GAP),
});

const TOOLTIP_GAP = 8;
const TOOLTIP_ESTIMATED_HEIGHT = 28;

export interface TooltipPosition {
  /** The tooltip's edge that is nearer to what it describes. */
  top: number;
  /** Its middle. */
  left: number;
  placement: Side;
}

/** Above, unless there is too little room and more of it below. A chart's point is a rectangle without a size. */
export function computeTooltipPosition(
  anchor: VerticalEdges & Pick<DOMRectReadOnly, "left" | "width">,
  viewportHeight = window.innerHeight,
): TooltipPosition {
  const room = roomAround(anchor, viewportHeight, TOOLTIP_GAP);
  const placement = room.above >= TOOLTIP_ESTIMATED_HEIGHT || room.above >= room.below ? "above" : "below";
  return {
    top: placement === "above" ? anchor.top - TOOLTIP_GAP : anchor.bottom + TOOLTIP_GAP,
    left: anchor.left + anchor.width / 2,
    placement,
  };
}
