import { type RefObject, useEffect, useState } from "react";
import { useLayer } from "../layers";
import { type FocusPlace, focusableElements, placeBeforeDialog, restoreFocusAfterClose } from "./focus";
import { currentFocusPlace, returnFocusLater } from "./kept-focus";
import { pushModalInert } from "./modal-inert";

/** Keeps the focus inside while active. Afterwards it returns to where it was. */
export function useFocusTrap(
  containerRef: RefObject<HTMLElement | null>,
  active: boolean,
  onEscape?: (event: KeyboardEvent) => void,
): void {
  const focusedBefore = useFocusedBefore(active);

  useLayer(active, {
    elements: [containerRef],
    modal: true,
    onEscape,
    onTab: (event) => containerRef.current && keepTabInside(event, containerRef.current),
  });

  useEffect(() => {
    const container = containerRef.current;
    if (!active || !container) {
      return;
    }
    const focused = currentFocusPlace();
    const openedFrom = placeBeforeDialog(container, [focused, focusedBefore]);
    const release = pushModalInert(container);
    if (!focused.includes(container)) {
      chooseInitialFocus(container)?.focus();
    }
    return () => {
      release();
      const disabled = restoreFocusAfterClose(container, openedFrom);
      if (disabled) {
        returnFocusLater(disabled);
      }
    };
  }, [active, containerRef, focusedBefore]);
}

/**
 * A field may take the focus as soon as it appears, before any effect runs. So the previous focus is noted during the
 * first render.
 */
function useFocusedBefore(active: boolean): FocusPlace {
  const [last, setLast] = useState(() => ({ active, place: currentFocusPlace() }));
  if (last.active !== active) {
    setLast({ active, place: currentFocusPlace() });
  }
  return last.place;
}

function chooseInitialFocus(container: HTMLElement): HTMLElement | undefined {
  const elements = focusableElements(container);
  switch (container.dataset.initialFocus) {
    case "none":
      return undefined;
    case "last":
      return elements.at(-1);
    case "dialog":
      return container;
    default:
      return elements.find((element) => !element.closest("[data-skip-initial-focus]")) ?? elements[0] ?? container;
  }
}

/** Moves the focus from the last element to the first and back. The browser does the rest. */
export function keepTabInside(event: KeyboardEvent, container: HTMLElement): void {
  const elements = focusableElements(container);
  const [from, to] = event.shiftKey ? [elements[0], elements.at(-1)] : [elements.at(-1), elements[0]];
  const focused = document.activeElement;
  if (focused === from || focused === container || !container.contains(focused)) {
    event.preventDefault();
    to?.focus();
  }
}
