const FOCUSABLE =
  ":is(a[href], button, input, select, textarea, summary, iframe, video[controls], [contenteditable='true'], [tabindex])" +
  ":not(:disabled, [tabindex^='-'], [inert] *)";

/** In the order of the document, without what isn't drawn. */
export const focusableElements = (container: Element): HTMLElement[] =>
  [...container.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(
    (element) => element === document.activeElement || element.checkVisibility?.() !== false,
  );

/** Not when the user has gone on to something else meanwhile. */
export const shouldRestoreFocus = (activeElement: Element | null, container: Element | null): boolean =>
  !activeElement || activeElement === document.body || Boolean(container?.contains(activeElement));

/** An element and all that hold it, so that its neighbourhood is known when it is gone. */
export type FocusPlace = readonly Element[];

export function focusPlaceOf(element: Element | null): FocusPlace {
  const place: Element[] = [];
  for (let holder = element; holder && holder !== document.body; holder = holder.parentElement) {
    place.push(holder);
  }
  return place;
}

/** Dialogs that are closing at this moment, with the place from which each was opened. */
const closing = new Map<Element, FocusPlace>();

/** Of the places that had the focus lately the first that isn't in the dialog itself. */
export function placeBeforeDialog(dialog: Element, lately: readonly FocusPlace[]): FocusPlace {
  closing.delete(dialog);
  return lately.find((place) => !place.includes(dialog)) ?? [];
}

export function restoreFocusAfterClose(dialog: Element, openedFrom: FocusPlace): void {
  closing.set(dialog, openedFrom);
  queueMicrotask(() => closing.delete(dialog));
  if (shouldRestoreFocus(document.activeElement, dialog)) {
    focusAgain(openedFrom);
  }
}

function focusAgain(place: FocusPlace): void {
  // Two dialogs may close together; then the upper one goes back to where the lower one was opened.
  const lower = place.find((holder) => closing.has(holder));
  if (lower) {
    focusAgain(closing.get(lower) ?? []);
    return;
  }
  const [element] = place;
  const remaining = place.find((holder) => holder.isConnected);
  const target = remaining === element ? element : remaining && focusableElements(remaining)[0];
  if (target instanceof HTMLElement) {
    target.focus();
  }
}
