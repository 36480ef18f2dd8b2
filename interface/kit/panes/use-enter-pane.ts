import { useEffect, useEffectEvent } from "react";
import { focusAnyElement } from "../dialog/focus";

interface EnterPaneOptions {
  findPane: () => HTMLElement | null;
  /** Whether this element is the row whose pane is open. */
  isChosenRow: (element: HTMLElement) => boolean;
}

/**
 * Pressing Enter on the row that is already chosen moves the focus into its pane. With Tab, the user would have to pass
 * all later rows.
 */
export function useEnterPane({ findPane, isChosenRow }: EnterPaneOptions): void {
  const enter = useEffectEvent(({ key, repeat, target }: KeyboardEvent) => {
    if (key === "Enter" && !repeat && target instanceof HTMLElement && isChosenRow(target)) {
      focusAnyElement(findPane());
    }
  });
  useEffect(() => {
    // Runs before the row's own handler, which would choose the row again.
    const listener = (event: KeyboardEvent) => enter(event);
    document.addEventListener("keydown", listener, true);
    return () => document.removeEventListener("keydown", listener, true);
  }, []);
}
