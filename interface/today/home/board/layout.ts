/*
 * Calculates positions on the board without changing its input. An edit clamps the edited item to
 * its limits first, then `settle` pushes the others down until nothing overlaps it or each other.
 * Compacting uses the same routine but lets the items start from the top row. New items take the
 * first free place instead.
 */
import { clamp } from "@shared/common/clamp";
import { DASHBOARD_CANVAS_COLS, layoutItemLimits, type WidgetType } from "./catalogue";

export const DASHBOARD_CANVAS_ROW_HEIGHT = 24;
/**
 * In pixels, as is the row height. The gaps inside a widget count towards its height: 6 rows are 6
 * × 24 + 5 × 16 = 224.
 */
export const DASHBOARD_CANVAS_MARGIN = 16;

/**
 * Bounds the search on a crowded board; after that, the new item goes below everything.
 */
const SEARCHED_ROWS = 200;

interface Rect {
  x: number;
  y: number;
  w: number;
  h: number;
}

export interface DashboardLayoutItem extends Rect {
  /** Usually the same as the type. Each pinned project has its own. */
  instanceId: string;
  type: WidgetType;
  config?: { projectId: string };
}

/** The order of the items doesn't matter. */
export type DashboardLayout = readonly DashboardLayoutItem[];

/**
 * The comparisons are strict, so items that only touch don't overlap: 12 columns at 0 and 12 at 12
 * fit side by side.
 */
const rectsOverlap = (a: Rect, b: Rect) => a.x < b.x + b.w && a.x + a.w > b.x && a.y < b.y + b.h && a.y + a.h > b.y;

export function clampLayoutItem(item: DashboardLayoutItem): DashboardLayoutItem {
  const { minW, minH, maxH } = layoutItemLimits(item.type);
  // The width comes first because the last possible column depends on it. With `x` 12, a widening
  // to 24 moves the item to column 0.
  const w = clamp(item.w, minW, DASHBOARD_CANVAS_COLS);
  return {
    ...item,
    x: clamp(item.x, 0, DASHBOARD_CANVAS_COLS - w),
    y: Math.max(0, item.y),
    w,
    h: clamp(item.h, minH, maxH),
  };
}

/** The first free place, searched row by row. */
function findFirstOpenSlot(existing: DashboardLayout, w: number, h: number) {
  for (let y = 0; y < SEARCHED_ROWS; y += 1) {
    // Expects a width of at most 24; a wider item would have no column to try.
    for (let x = 0; x <= DASHBOARD_CANVAS_COLS - w; x += 1) {
      if (!existing.some((item) => rectsOverlap(item, { x, y, w, h }))) {
        return { x, y };
      }
    }
  }
  // The 0 covers an empty list, for which `Math.max` would give -Infinity.
  return { x: 0, y: Math.max(0, ...existing.map(({ y, h }) => y + h)) };
}

export function createLayoutItem(type: WidgetType): DashboardLayoutItem {
  const { defaultW, defaultH } = layoutItemLimits(type);
  // The position is only a start and may be taken; `appendInFirstSlot` replaces it.
  return { instanceId: type, type, x: 0, y: 0, w: defaultW, h: defaultH };
}

export function appendInFirstSlot(layout: DashboardLayout, item: DashboardLayoutItem): DashboardLayout {
  // Clamped before the search, so that the place found fits the final size.
  const sized = clampLayoutItem(item);
  return [...layout, { ...sized, ...findFirstOpenSlot(layout, sized.w, sized.h) }];
}

/**
 * Places the items one after another, from top left. Each moves down from its `startRow` until it overlaps none of the
 * earlier ones.
 */
function settle(
  layout: DashboardLayout,
  startRow: (item: Rect) => number,
  fixed?: DashboardLayoutItem,
): DashboardLayout {
  // The fixed item is placed before the others, so they have to give way to it wherever it is.
  const placed = fixed ? [fixed] : [];
  // `fixed` is compared by identity, so it must be the very object in `layout`. `filter` makes a
  // copy, which leaves the caller's array unsorted.
  for (const item of layout.filter((other) => other !== fixed).sort((a, b) => a.y - b.y || a.x - b.x)) {
    const moved = { ...item, y: startRow(item) };
    const findObstacle = () => placed.find((other) => rectsOverlap(other, moved));
    for (let obstacle = findObstacle(); obstacle; obstacle = findObstacle()) {
      // Goes straight below the obstacle, then checks again, as another item may be there. Each
      // step leads further down, so the loop ends.
      moved.y = obstacle.y + obstacle.h;
    }
    placed.push(moved);
  }
  // Returns the items in the order they came in, not in the order of placing.
  return layout.map((item) => placed.find(({ instanceId }) => instanceId === item.instanceId) ?? item);
}

export const compactLayoutVertical = (layout: DashboardLayout): DashboardLayout => settle(layout, () => 0);

/** Changes an item and moves others down if they are in its way. */
function replaceItem(layout: DashboardLayout, instanceId: string, update: (item: Rect) => Partial<Rect>) {
  const index = layout.findIndex((item) => item.instanceId === instanceId);
  const item = layout[index];
  // An unknown id gives index -1 and so no item; the same layout is returned.
  if (!item) {
    return layout;
  }
  const actor = clampLayoutItem({ ...item, ...update(item) });
  // `actor` is both put into the list and passed as the fixed item, which the identity check in
  // `settle` needs. Others start from their own row, so they never move up here.
  return settle(layout.with(index, actor), ({ y }) => y, actor);
}

export const applyWidthPreset = (layout: DashboardLayout, instanceId: string, w: number): DashboardLayout =>
  replaceItem(layout, instanceId, () => ({ w }));

const NUDGE_DELTA = { ArrowUp: [0, -1], ArrowDown: [0, 1], ArrowLeft: [-1, 0], ArrowRight: [1, 0] } as const;

export type NudgeKey = keyof typeof NUDGE_DELTA;

export const isNudgeKey = (key: string): key is NudgeKey => Object.hasOwn(NUDGE_DELTA, key);

export function nudgeLayoutItem(layout: DashboardLayout, instanceId: string, key: NudgeKey, resize: boolean) {
  // With `resize`, the same step changes the size: right widens by a column, and up takes off a
  // row until `minH` is reached.
  const [dx, dy] = NUDGE_DELTA[key];
  return replaceItem(layout, instanceId, ({ x, y, w, h }) =>
    resize ? { w: w + dx, h: h + dy } : { x: x + dx, y: y + dy },
  );
}

const layoutKey = (layout: DashboardLayout) =>
  layout.map(({ instanceId, x, y, w, h }) => `${instanceId}:${x},${y},${w},${h}`).join("|");

/**
 * Compares ids and rectangles in list order. A change of `config` alone doesn't count as a
 * difference.
 */
export const sameLayout = (a: DashboardLayout, b: DashboardLayout): boolean => layoutKey(a) === layoutKey(b);
