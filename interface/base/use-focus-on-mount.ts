import { type RefObject, useEffect } from "react";

export function useFocusOnMount(ref: Readonly<RefObject<HTMLElement | null>>, enabled = true): void {
  useEffect(() => {
    if (enabled) {
      ref.current?.focus();
    }
  }, [ref, enabled]);
}
