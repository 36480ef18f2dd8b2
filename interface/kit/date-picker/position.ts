import { clamp } from "@shared/common/clamp";
import type { RefObject } from "react";
import {
  computeFloatingMenuPosition,
  type FloatingMenuPosition,
  MENU_GAP,
  VIEWPORT_PADDING,
} from "../floating/placement";
import { useAnchorPosition } from "../floating/use-position";

export const DATE_PICKER_PANEL_WIDTH = 264;
const DATE_PICKER_PANEL_MAX_HEIGHT = 480;
/** The height with "No date" and the row for the time. */
const WHOLE_HEIGHT = 448;

export type DatePickerPosition = Pick<FloatingMenuPosition, "top" | "left" | "maxHeight" | "transform">;

/**
 * Places the panel below or above its field. If part of the month would be hidden there, it is placed beside the field.
 */
export function placeDatePickerPanel(
  anchor: Pick<DOMRectReadOnly, "top" | "bottom" | "left" | "right" | "width">,
  viewportWidth = window.innerWidth,
  viewportHeight = window.innerHeight,
): DatePickerPosition {
  const width = DATE_PICKER_PANEL_WIDTH;
  const hanging = computeFloatingMenuPosition(
    anchor,
    viewportHeight,
    DATE_PICKER_PANEL_MAX_HEIGHT,
    width,
    viewportWidth,
  );
  const left = [anchor.right + MENU_GAP, anchor.left - MENU_GAP - width].find(
    (side) => side >= VIEWPORT_PADDING && side + width <= viewportWidth - VIEWPORT_PADDING,
  );
  if (hanging.maxHeight >= WHOLE_HEIGHT || left === undefined) {
    return hanging;
  }
  const bottomEdge = viewportHeight - VIEWPORT_PADDING;
  const top = clamp(anchor.top, VIEWPORT_PADDING, bottomEdge - WHOLE_HEIGHT);
  return { top, left, maxHeight: bottomEdge - top };
}

export const useDatePickerPosition = (open: boolean, anchorRef: Readonly<RefObject<Element | null>>) =>
  useAnchorPosition(open, anchorRef, placeDatePickerPanel);
