import { type RefObject, useLayoutEffect } from "react";

/**
 * A control loses the focus while it is disabled, or replaced by a notice. It takes it back afterwards, unless
 * something else has it by then.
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
