import { useEffect, useEffectEvent } from "react";
import { type FocusPlace, focusableElements, focusPlaceOf } from "./focus";

/** A control that has lost the focus to nothing, with what surrounded it. */
interface LostControl {
  element: HTMLElement;
  place: FocusPlace;
  /** The neighbours of each element of `place`. */
  beside: readonly (readonly (Element | null)[])[];
  wasDisabled: boolean;
}

let lost: LostControl | null = null;

/** A control that works, and is disabled meanwhile, still counts as the place of the focus. */
export const currentFocusPlace = (): FocusPlace =>
  document.activeElement === document.body ? (lost?.place ?? []) : focusPlaceOf(document.activeElement);

const isShown = (element: Element) =>
  element.isConnected && !element.closest("[inert]") && element.checkVisibility?.() !== false;

/** From the control outwards, up to what also holds `start`. */
function findNearest({ place, beside }: LostControl, start: Element | null): HTMLElement | undefined {
  for (const [index, holder] of place.entries()) {
    if (holder.contains(start)) {
      return;
    }
    for (const near of isShown(holder) ? [holder] : (beside[index] ?? [])) {
      const [control] = near && isShown(near) ? focusableElements(near) : [];
      if (control) {
        return control;
      }
    }
  }
}

interface KeptFocusOptions {
  /** Changes with the page and its tab. */
  page: string;
  /** Where to go on after a change of page, or if nothing is left nearby. */
  findStart: (lost: FocusPlace) => HTMLElement | null;
  /** Matches the rows of lists that find the next row themselves. */
  exceptIn: string;
}

/**
 * Keeps the keyboard's place when the focused control disappears or is disabled while it works. A disabled control gets
 * the focus back, and one that is gone passes it on to a neighbour.
 */
export function useKeptFocus({ page, findStart, exceptIn }: KeptFocusOptions): void {
  const readPage = useEffectEvent(() => page);
  const startFrom = useEffectEvent(findStart);
  useEffect(() => {
    let focusedOn = readPage();
    let byKey = false;
    const enabling = new MutationObserver(() => lost && settle(lost));

    function settle(control: LostControl) {
      if (lost !== control) {
        return;
      }
      const { element, wasDisabled } = control;
      if (isShown(element) && element.matches(":disabled")) {
        enabling.observe(document.body, { subtree: true, childList: true, attributeFilter: ["disabled"] });
        return;
      }
      forget();
      if (document.activeElement === document.body) {
        const next = isShown(element) ? wasDisabled && element : findNext(control);
        if (next) {
          next.focus({ preventScroll: true });
        }
      }
    }

    function findNext(control: LostControl): HTMLElement | null {
      const start = startFrom(control.place);
      if (focusedOn !== readPage()) {
        return start;
      }
      // After a click, the user goes on with the pointer.
      const isLeftAlone = !byKey || control.place.some((holder) => holder.matches(exceptIn));
      return isLeftAlone ? null : (findNearest(control, start) ?? start);
    }

    function forget() {
      lost = null;
      enabling.disconnect();
    }

    function noteInput({ type }: Event) {
      byKey = type === "keydown";
    }

    function noteFocus() {
      forget();
      focusedOn = readPage();
    }

    function noteLoss({ target, relatedTarget }: FocusEvent) {
      if (relatedTarget || !(target instanceof HTMLElement)) {
        return;
      }
      const place = focusPlaceOf(target);
      // Not of the last one, which is the whole page, or a layer that has nothing to do with the others.
      const beside = place.slice(0, -1).map((holder) => [holder.nextElementSibling, holder.previousElementSibling]);
      const control = { element: target, place, beside, wasDisabled: target.matches(":disabled") };
      lost = control;
      // After the next paint, so that components which know a better place come first.
      requestAnimationFrame(() => setTimeout(settle, 0, control));
    }

    const listening = new AbortController();
    const options = { capture: true, signal: listening.signal };
    document.addEventListener("keydown", noteInput, options);
    document.addEventListener("pointerdown", noteInput, options);
    document.addEventListener("focusin", noteFocus, options);
    document.addEventListener("focusout", noteLoss, options);
    return () => {
      listening.abort();
      forget();
    };
  }, [exceptIn]);
}
