import { clamp } from "@shared/common/clamp";

const CARD_WIDTH = 320;
/** Between the highlighted area and the card. */
const GAP = 12;
/** Between the card and the window's edges. */
const MARGIN = 16;
/** Between the target and the spotlight's edge. */
const PADDING = 6;

export interface TourRect {
  top: number;
  left: number;
  width: number;
  height: number;
}

export const expandTourRect = ({ top, left, width, height }: TourRect): TourRect => ({
  top: top - PADDING,
  left: left - PADDING,
  width: width + 2 * PADDING,
  height: height + 2 * PADDING,
});

interface TipCardInput {
  target: TourRect | null;
  viewportWidth: number;
  viewportHeight: number;
  cardHeight: number;
}

/** Places the card below the target or above it, inside the window. Without a target, it is centred. */
export function placeTipCard({ target, viewportWidth, viewportHeight, cardHeight }: TipCardInput) {
  const maxWidth = Math.min(CARD_WIDTH, viewportWidth - 2 * MARGIN);
  const room = { top: viewportHeight - cardHeight, left: viewportWidth - maxWidth };
  const inside = (wanted: number, free: number) => clamp(wanted, MARGIN, free - MARGIN);
  if (!target) {
    return { top: inside(room.top / 2, room.top), left: inside(room.left / 2, room.left), maxWidth };
  }
  const below = target.top + target.height + GAP;
  const top = below > room.top - MARGIN ? target.top - cardHeight - GAP : below;
  return { top: inside(top, room.top), left: inside(target.left, room.left), maxWidth };
}
