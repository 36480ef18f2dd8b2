import { type RefCallback, useCallback, useRef } from "react";

/** For what scrolls in a kept page that draws no body while hidden: it comes back where it was. */
export function useKeptScroll(): RefCallback<HTMLElement> {
  const top = useRef(0);
  return useCallback((element: HTMLElement) => {
    const remember = () => {
      top.current = element.scrollTop;
    };
    if (top.current > 0) {
      // Long lists measure their rows first, and change their height once more before anything is painted.
      queueMicrotask(() => element.scrollTo({ top: top.current }));
    }
    element.addEventListener("scroll", remember, { passive: true });
    return () => element.removeEventListener("scroll", remember);
  }, []);
}
