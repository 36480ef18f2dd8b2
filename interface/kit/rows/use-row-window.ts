import { clamp } from "@shared/common/clamp";
import { type RefObject, startTransition, useEffectEvent, useLayoutEffect, useMemo, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { afterPaint } from "../../data/pending-writes";
import { type DrawnRow, drawnRows, type RowRange, rowOffsets, rowsInSight } from "./row-window";

/** Lists with up to this many rows draw all of them. */
export const VIRTUALIZE_THRESHOLD = 60;
const ESTIMATED_ROW_HEIGHT = 38;
const OVERSCAN_PX = 8 * ESTIMATED_ROW_HEIGHT;

interface Heights {
  /** The first row's height, used for all rows that haven't been measured. */
  usual: number;
  unusual: ReadonlyMap<string, number>;
}

interface Opening {
  inSight: RowRange;
  heights: Heights;
}

const NO_ROWS: RowRange = { start: 0, end: 0 };
const UNKNOWN: Heights = { usual: ESTIMATED_ROW_HEIGHT, unusual: new Map() };

/**
 * The sizes of lists that were open recently. With them, a list that is opened again draws the right rows at once,
 * instead of being laid out and measured first.
 */
const openings = new Map<string, Opening>();
const OPENINGS_LIMIT = 100;

function rememberOpening(key: string, opening: Opening): void {
  openings.delete(key);
  openings.set(key, opening);
  const [oldest = key] = openings.keys();
  if (openings.size > OPENINGS_LIMIT) {
    openings.delete(oldest);
  }
}

/** The lists that still have to draw the rows around the visible ones, by their refs. */
const incomplete = new Map<object, () => void>();

/** Rows out of sight would delay the next paint. All lists draw them together, in a single render. */
function completeAfterPaint(list: object, complete: () => void): void {
  if (incomplete.size === 0) {
    void afterPaint().then(() => {
      const lists = [...incomplete.values()];
      incomplete.clear();
      startTransition(() => {
        for (const completeList of lists) {
          completeList();
        }
      });
    });
  }
  incomplete.set(list, complete);
}

interface RowWindowOptions {
  ids: readonly string[];
  /** Tells lists apart that show the same records in another way. */
  kind?: string | undefined;
  enabled: boolean;
  /** How many rows to draw before the list is measured, if its top is known to be visible. */
  initialRows?: number;
  /** Rows that are always drawn, because an element that is removed loses the focus and ends its drag. */
  keptIds: readonly (string | null | undefined)[];
}

/**
 * Decides which rows of a long list to draw. The rows have to be the list's children and have a `data-index`. Their
 * positions are compared with the window, so several lists can share a scrolling area.
 */
export function useRowWindow(
  listRef: Readonly<RefObject<HTMLElement | null>>,
  { ids, kind = "", enabled, keptIds, initialRows = 0 }: RowWindowOptions,
): DrawnRow[] {
  const key = `${kind} ${ids[0]}`;
  const [opening] = useState(() => openings.get(key));
  const [range, setRange] = useState<RowRange>(opening?.inSight ?? { start: 0, end: initialRows });
  const [heights, setHeights] = useState(opening?.heights ?? UNKNOWN);
  const drawnWhole = useRef(0);
  const [wasEnabled, setWasEnabled] = useState(enabled);
  if (enabled !== wasEnabled) {
    setWasEnabled(enabled);
    // A list that has just become long keeps the rows that it has drawn. Without them, it would lose its scroll position.
    if (drawnWhole.current > 0) {
      setRange({ start: 0, end: Math.max(drawnWhole.current, range.end - range.start) });
    }
  }
  const opened = useRef<RowRange | null>(null);
  const isScrolled = useRef(false);
  const offsets = useMemo(() => offsetsOf(ids, heights), [ids, heights]);

  const look = useEffectEvent((isPainted = false) => {
    const list = listRef.current;
    if (!enabled || !list) {
      return;
    }
    const measured = measureRows(list, ids, heights);
    const { top, left, right } = list.getBoundingClientRect();
    const current = measured === heights ? offsets : offsetsOf(ids, measured);
    const visible = visibleSpan(list);
    // The columns of a board can lie beside the window.
    const isBeside = right < 0 || left > window.innerWidth;
    const needed = isBeside ? NO_ROWS : rowsInSight(current, visible.top - top, visible.bottom - top);
    const wanted = rowsInSight(current, -top - OVERSCAN_PX, window.innerHeight - top + OVERSCAN_PX);
    if (measured !== heights) {
      setHeights(measured);
    }
    // Draw visible rows at once, and the ones around them after the next paint.
    const isLacking = needed.start < needed.end && (needed.start < range.start || needed.end > range.end);
    if (measured === heights && !isLacking) {
      // Until the user scrolls, rows that arrive later can still push this list out of sight.
      if (!opened.current || !isScrolled.current) {
        opened.current = needed;
      }
      rememberOpening(key, { inSight: opened.current, heights });
    }
    if (isLacking) {
      setRange({
        start: clamp(range.start, wanted.start, needed.start),
        end: clamp(range.end, needed.end, wanted.end),
      });
    } else if (wanted.start !== range.start || wanted.end !== range.end) {
      if (isPainted) {
        setRange(wanted);
      } else {
        completeAfterPaint(listRef, () => look(true));
      }
    }
  });
  useLayoutEffect(() => {
    drawnWhole.current = enabled ? 0 : ids.length;
    look();
  });
  useLayoutEffect(() => {
    if (!enabled || !listRef.current) {
      return;
    }
    // Render within the scroll event. Otherwise the next frame would show empty space.
    const follow = ({ type }: Event) => {
      isScrolled.current ||= type === "scroll";
      flushSync(look);
    };
    const resized = typeof ResizeObserver === "undefined" ? null : new ResizeObserver(() => look());
    resized?.observe(listRef.current);
    window.addEventListener("scroll", follow, { capture: true, passive: true });
    window.addEventListener("resize", follow);
    return () => {
      resized?.disconnect();
      window.removeEventListener("scroll", follow, { capture: true });
      window.removeEventListener("resize", follow);
    };
  }, [enabled, listRef]);

  if (!enabled) {
    return ids.map((_, index) => ({ index, gap: 0 }));
  }
  const kept = keptIds.map((id) => (id ? ids.indexOf(id) : -1)).filter((index) => index !== -1);
  return drawnRows(offsets, range, kept);
}

const offsetsOf = (ids: readonly string[], { usual, unusual }: Heights) =>
  rowOffsets(ids.length, (index) => unusual.get(ids[index] ?? "") ?? usual);

/** The part of the window in which the list can be seen. Its scrolling area may be much smaller, as in a widget. */
function visibleSpan(list: HTMLElement): { top: number; bottom: number } {
  let area = list.parentElement;
  while (area && !/auto|scroll/.test(getComputedStyle(area).overflowY)) {
    area = area.parentElement;
  }
  const { top, bottom } = area?.getBoundingClientRect() ?? { top: 0, bottom: window.innerHeight };
  return { top: Math.max(top, 0), bottom: Math.min(bottom, window.innerHeight) };
}

/** Returns the same object if no height has changed. */
function measureRows(list: HTMLElement, ids: readonly string[], known: Heights): Heights {
  let heights = known;
  const rowGap = Number.parseFloat(getComputedStyle(list).rowGap) || 0;
  for (const row of list.querySelectorAll<HTMLElement>(":scope > [data-index]")) {
    const index = Number(row.dataset.index);
    const id = ids[index] ?? "";
    // A row that is being dragged is hidden.
    if (row.offsetHeight === 0) {
      continue;
    }
    const height = row.offsetHeight + rowGap;
    if (index === 0 && height !== heights.usual) {
      heights = { usual: height, unusual: new Map() };
    } else if (height !== (heights.unusual.get(id) ?? heights.usual)) {
      heights = { ...heights, unusual: new Map(heights.unusual).set(id, height) };
    }
  }
  return heights;
}
