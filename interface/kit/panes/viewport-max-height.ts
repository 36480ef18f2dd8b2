import { type RefObject, useLayoutEffect } from "react";

export const MIN_PANE_HEIGHT = 240;

export const computeViewportMaxHeight = (viewportHeight: number, elementTop: number, bottomGap: number): number =>
  Math.max(MIN_PANE_HEIGHT, Math.floor(viewportHeight - elementTop - bottomGap));

/** Sets `cssVar` to the space between the element's top and the window's bottom. */
export function useViewportMaxHeight(ref: RefObject<HTMLElement | null>, enabled: boolean, cssVar: string): void {
  useLayoutEffect(() => {
    const element = ref.current;
    if (!enabled || !element) {
      return;
    }
    let frame = 0;
    const write = () => {
      frame = 0;
      const gap = Number.parseFloat(getComputedStyle(element).marginBottom) || 0;
      const height = computeViewportMaxHeight(window.innerHeight, element.getBoundingClientRect().top, gap);
      element.style.setProperty(cssVar, `${height}px`);
    };
    const request = () => {
      frame ||= requestAnimationFrame(write);
    };
    write();
    window.addEventListener("resize", request);
    document.addEventListener("scroll", request, true);
    const observer = typeof ResizeObserver === "undefined" ? null : new ResizeObserver(request);
    observer?.observe(element.parentElement ?? element);
    return () => {
      window.removeEventListener("resize", request);
      document.removeEventListener("scroll", request, true);
      observer?.disconnect();
      cancelAnimationFrame(frame);
      element.style.removeProperty(cssVar);
    };
  }, [ref, enabled, cssVar]);
}
