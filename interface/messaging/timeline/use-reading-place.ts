import type { Virtualizer } from "@tanstack/react-virtual";
import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from "react";
import { readPrefersReducedMotion } from "../../base/motion";
import type { ScrollState } from "./scroll-state";

export const SCROLL_BOTTOM_THRESHOLD = 48;
const SCROLL_TOP_THRESHOLD = 200;

interface ReadingPlaceOptions {
  scrollerRef: Readonly<RefObject<HTMLDivElement | null>>;
  virtualizer: Virtualizer<HTMLDivElement, HTMLElement>;
  /** A new array whenever a row has changed. */
  keys: readonly string[];
  scroll: ScrollState;
  onReachBottom: () => void;
  onNearTop: () => void;
}

/**
 * Keeps the user's position in the list. At the bottom, it stays there. Otherwise the first visible message doesn't
 * move. The virtualiser's own correction isn't enough if a row's author line or divider disappears.
 */
export function useReadingPlace({ scrollerRef, virtualizer, keys, scroll, ...events }: ReadingPlaceOptions) {
  const place = useRef<Place>({ sticks: true, top: 0, size: "", keys, anchors: [], row: null }).current;

  // Measured while rendering, because the rows move right after that.
  if (keys !== place.keys && !place.sticks && scrollerRef.current) {
    place.anchors = findAnchors(scrollerRef.current);
  }

  function notePlace(scroller: HTMLElement) {
    place.top = scroller.scrollTop;
    const row = virtualizer.getVirtualItemForOffset(place.top);
    place.row = row ? { key: String(row.key), offset: place.top - row.start } : null;
    const atBottom = place.sticks || distanceToEnd(scroller) <= SCROLL_BOTTOM_THRESHOLD;
    scroll.cell.set({ atBottom, ...(atBottom && { hasPendingMessages: false }) });
  }

  function moveTo(scroller: HTMLElement, top: number) {
    scroller.scrollTop = top;
    notePlace(scroller);
  }

  /** Only if the height has changed. Otherwise it could undo a scroll whose event hasn't arrived yet. */
  function keepBottom(scroller: HTMLElement) {
    const size = `${scroller.scrollHeight} ${scroller.clientHeight}`;
    if (place.sticks && size !== place.size) {
      moveTo(scroller, scroller.scrollHeight);
    }
    place.size = size;
  }

  function takeChangedRows(scroller: HTMLElement) {
    const lastKey = keys.at(-1);
    if (lastKey !== place.keys.at(-1)) {
      const hasArrived = lastKey !== undefined && !place.keys.includes(lastKey);
      place.sticks ||= scroll.cell.get().atBottom;
      if (hasArrived && !place.sticks) {
        scroll.cell.set({ hasPendingMessages: true });
      }
    }
    place.keys = keys;
    // While `isScrolling` is true, the virtualiser doesn't measure rows, and the correction would be lost.
    virtualizer.isScrolling = false;
    for (const row of scroller.querySelectorAll<HTMLElement>("[data-index]")) {
      virtualizer.measureElement(row);
    }
    // By then, the renders caused by these measurements have ended.
    queueMicrotask(() => {
      place.anchors = [];
    });
  }

  useLayoutEffect(() => {
    const scroller = scrollerRef.current;
    if (!isLaidOut(scroller)) {
      return;
    }
    if (keys !== place.keys) {
      takeChangedRows(scroller);
    }
    keepBottom(scroller);
    const anchor = place.sticks ? undefined : place.anchors.find(({ element }) => element.isConnected);
    if (anchor) {
      moveTo(scroller, scroller.scrollTop + anchor.element.getBoundingClientRect().top - anchor.top);
    }
  });

  const attach = useEffectEvent((scroller: HTMLElement) => {
    const index = keys.indexOf(place.row?.key ?? "");
    const row = virtualizer.measurementsCache[index];
    if (place.sticks) {
      moveTo(scroller, scroller.scrollHeight);
    } else if (row && place.row) {
      moveTo(scroller, row.start + place.row.offset);
    }
    scroll.scrollToBottom = (behavior) => {
      // A smooth scroll over a long distance would draw every row in between.
      const isNear = distanceToEnd(scroller) < 3 * scroller.clientHeight;
      place.sticks = true;
      if (behavior === "smooth" && isNear && !readPrefersReducedMotion()) {
        scroller.scrollTo({ top: scroller.scrollHeight, behavior });
        notePlace(scroller);
      } else {
        moveTo(scroller, scroller.scrollHeight);
      }
    };
  });
  const resized = useEffectEvent(() => isLaidOut(scrollerRef.current) && keepBottom(scrollerRef.current));
  // Also runs when a hidden tab is shown again.
  useLayoutEffect(() => {
    const scroller = scrollerRef.current;
    if (scroller) {
      attach(scroller);
      const observer = new ResizeObserver(() => resized());
      observer.observe(scroller);
      return () => observer.disconnect();
    }
  }, [scrollerRef]);

  function askNearTop() {
    const scroller = scrollerRef.current;
    if (isLaidOut(scroller) && scroller.scrollTop <= SCROLL_TOP_THRESHOLD) {
      events.onNearTop();
    }
  }

  return {
    askNearTop,

    noteScroll() {
      const scroller = scrollerRef.current;
      if (!isLaidOut(scroller)) {
        return;
      }
      const moved = scroller.scrollTop - place.top;
      const distance = distanceToEnd(scroller);
      place.sticks = distance <= 1 || (place.sticks && moved > -1);
      notePlace(scroller);
      if (moved >= 1 && distance <= SCROLL_BOTTOM_THRESHOLD) {
        events.onReachBottom();
      }
      askNearTop();
    },

    /**
     * Scrolls to a message once. After a jump, the list no longer stays at the bottom. After opening an editor there,
     * it does.
     */
    center(index: number, reason: "jump" | "edit") {
      const scroller = scrollerRef.current;
      if (scroller && index >= 0) {
        place.anchors = [];
        virtualizer.scrollToIndex(index, { align: "center" });
        place.sticks = reason === "edit" && distanceToEnd(scroller) <= 1;
        notePlace(scroller);
      }
    },
  };
}

interface Place {
  sticks: boolean;
  /** The position after the last scroll, to find out the direction of the next one. */
  top: number;
  size: string;
  keys: readonly string[];
  /** The positions of the visible messages before the rows changed. */
  anchors: Anchor[];
  /** The row and position to restore when a hidden tab is shown again. */
  row: { key: string; offset: number } | null;
}

interface Anchor {
  element: Element;
  top: number;
}

/** False in a hidden tab, where all sizes are 0. That would look like "at the bottom". */
const isLaidOut = (scroller: HTMLElement | null): scroller is HTMLElement => Boolean(scroller?.clientHeight);

const distanceToEnd = ({ scrollHeight, scrollTop, clientHeight }: HTMLElement) =>
  scrollHeight - scrollTop - clientHeight;

function findAnchors(scroller: HTMLElement): Anchor[] {
  const view = scroller.getBoundingClientRect();
  return [...scroller.querySelectorAll(".msg__body")].flatMap((element) => {
    const { top, bottom } = element.getBoundingClientRect();
    return bottom > view.top && top < view.bottom ? [{ element, top }] : [];
  });
}
