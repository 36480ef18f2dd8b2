import { type RefObject, useLayoutEffect } from "react";

/**
 * A control loses the focus when it is disabled or replaced by a message. Gives it back afterwards, unless something
 * else has the focus by then.
 */
export function useReturningFocus(controlRef: RefObject<HTMLElement | null>, isAway: boolean): void {
  useLayoutEffect(() => {
    if (!isAway || (controlRef.current && controlRef.current !== document.activeElement)) {
      return;
    }
    return () =>
      queueMicrotask(() => {
        if (document.activeElement === document.body) {
          controlRef.current?.focus({ preventScroll: true });
        }
      });
  }, [controlRef, isAway]);
}
