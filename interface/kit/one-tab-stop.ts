import { useLayoutEffect, useRef } from "react";

/**
 * Leaves a single item of a container in the order of the Tab key: the one that had the focus last, or else the one that
 * matches `start`. An item is a control, or an element whose controls are reached together. Spread the result on the
 * container.
 */
export function useOneTabStop(item: string, start = item) {
  const ref = useRef<HTMLDivElement>(null);
  const update = () => ref.current && leaveOneTabStop(ref.current, item, start);
  // After every render, because controls may have been added or disabled.
  useLayoutEffect(() => void update());
  return { ref, onFocus: update };
}

/** Sets the attribute directly, so that the controls needn't know about it. */
function leaveOneTabStop(container: HTMLElement, item: string, start: string): void {
  const controls = [...container.querySelectorAll<HTMLElement>("button, a[href]")];
  const enabled = controls.filter((control) => !control.matches(":disabled"));
  const stop =
    enabled.find((control) => control.matches(":focus")) ??
    enabled.find((control) => control.getAttribute("tabindex") === "0") ??
    enabled.find((control) => control.closest(start)) ??
    enabled[0];
  const reached = stop?.closest(item);
  for (const control of controls) {
    control.tabIndex = reached?.contains(control) ? 0 : -1;
  }
}
