import { useEffect, useEffectEvent } from "react";
import { completesGoToSequence } from "../../base/key-sequence";
import { isShortcutSuppressedTarget } from "../../base/shortcut-targets";

const TASK_ELEMENT = "[data-task-id]";
/** The button of a task's row or card that opens the task. */
export const ROW_BUTTON = ":is(.rd-row__button, button.rd-row__title)";
/** A checkbox in a row or above all rows doesn't accept text, so the rows' keys work there too. */
const SELECTING = `:is(${TASK_ELEMENT}, .tasks-table__head) [type="checkbox"]`;
const OWNS_KEYS_SELECTOR = '[role="menu"], [role="listbox"], [role="dialog"], [role="alertdialog"]';

/** The row or card to which a key press belongs. */
export const closestTaskElement = (target: EventTarget | null): HTMLElement | null =>
  target instanceof Element ? target.closest<HTMLElement>(TASK_ELEMENT) : null;

export const resolveFocusedTaskId = (target: EventTarget | null): string | null =>
  closestTaskElement(target)?.dataset.taskId ?? null;

/** Handles keys that no field, menu, dialog or earlier listener has used. */
export function useTaskSurfaceKeys(
  onPress: (event: KeyboardEvent) => void,
  { first = false, last = false } = {},
): void {
  const hear = useEffectEvent((event: KeyboardEvent) => {
    if (!isClaimed(event) && !completesGoToSequence(event)) {
      onPress(event);
    }
  });
  useEffect(() => {
    const listener = (event: Event) => event instanceof KeyboardEvent && hear(event);
    // Listeners on the document run before those on the window. So a focused row takes precedence over the open task.
    const place = first || last ? window : document;
    place.addEventListener("keydown", listener, first);
    return () => place.removeEventListener("keydown", listener, first);
  }, [first, last]);
}

function isClaimed({ target, defaultPrevented, metaKey, ctrlKey, altKey }: KeyboardEvent): boolean {
  const aimedAt = target instanceof Element && target.matches(SELECTING) ? target.parentElement : target;
  return (
    defaultPrevented ||
    metaKey ||
    ctrlKey ||
    altKey ||
    isShortcutSuppressedTarget(aimedAt) ||
    (aimedAt instanceof Element && aimedAt.closest(OWNS_KEYS_SELECTOR) !== null)
  );
}

export function focusTaskElement(element: HTMLElement): void {
  (element.querySelector<HTMLElement>(`:scope > ${ROW_BUTTON}`) ?? element).focus({
    preventScroll: true,
  });
  element.scrollIntoView?.({ block: "nearest" });
}
