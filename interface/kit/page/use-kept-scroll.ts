import { type RefCallback, useCallback, useRef } from "react";

/** Restores the scroll position of an area that is removed while its kept page is hidden. */
export function useKeptScroll(): RefCallback<HTMLElement> {
  const top = useRef(0);
  return useCallback((element: HTMLElement) => {
    const remember = () => {
      top.current = element.scrollTop;
    };
    if (top.current > 0) {
      // Long lists first measure their rows and then change their height. Wait for that; it happens before the next
      // paint.
      queueMicrotask(() => element.scrollTo({ top: top.current }));
    }
    element.addEventListener("scroll", remember, { passive: true });
    return () => element.removeEventListener("scroll", remember);
  }, []);
}
