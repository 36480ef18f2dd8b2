import { createBus } from "./bus";
import { isEditableFocusTarget } from "./shortcut-targets";
import { MODIFIERS } from "./stray-keys";

/** If no field has appeared by then, none will. */
const GIVE_UP_MS = 10_000;

let running = new AbortController();

let lostText = "";
const loss = createBus();
/** The listener receives what was typed for a field that never opened. */
export const subscribeLostTyping = (listener: (text: string) => void) => loss.subscribe(() => listener(lostText));

/** For an action that turns out to open no field. */
export const endTypeAhead = (): void => running.abort();

/**
 * Called when a field is about to open. Until it has the focus, for example while its code is loading, typed letters are
 * collected and then put into it. Otherwise they would be lost, or act as shortcuts.
 */
export function typeAhead(): void {
  endTypeAhead();
  running = new AbortController();
  const { signal } = running;
  const options = { capture: true, signal };
  const timer = setTimeout(endTypeAhead, GIVE_UP_MS);
  let typed = "";
  // Perhaps a field, if the user comes from the command palette. It keeps the focus until the new one opens.
  const before = document.activeElement;
  const isInOtherField = (target: EventTarget | null) => target !== before && isEditableFocusTarget(target);
  signal.addEventListener("abort", () => {
    clearTimeout(timer);
    if (typed.trim()) {
      lostText = typed;
      loss.notify();
    }
  });

  window.addEventListener(
    "keydown",
    (event) => {
      const { key, target, repeat } = event;
      const hasModifier = (event.ctrlKey || event.altKey || event.metaKey) && !event.getModifierState("AltGraph");
      const isCommand = hasModifier && !(key === "Enter" && typed !== "");
      if (MODIFIERS.includes(key)) {
        return;
      }
      const isLetter = key.length === 1 || key === "Backspace";
      if (key === "Escape") {
        typed = "";
      }
      // Once something is typed, Enter, Control+Enter or Tab is meant for the field too, and must not press what has the
      // focus now.
      if (isCommand || isInOtherField(target) || (!isLetter && typed === "")) {
        endTypeAhead();
        return;
      }
      event.preventDefault();
      event.stopImmediatePropagation();
      // The shortcut's own key may still be held down.
      if (!repeat && isLetter) {
        typed = key === "Backspace" ? typed.slice(0, -1) : typed + key;
      }
    },
    options,
  );
  window.addEventListener("pointerdown", ({ target }) => isInOtherField(target) || endTypeAhead(), options);
  window.addEventListener(
    "focusin",
    ({ target }) => {
      if (target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) {
        const text = typed;
        typed = "";
        endTypeAhead();
        // A new field may still be selecting its text.
        queueMicrotask(() => text && typeInto(target, text));
      }
    },
    options,
  );
}

function typeInto(field: HTMLInputElement | HTMLTextAreaElement, text: string) {
  field.setRangeText(text, field.selectionStart ?? 0, field.selectionEnd ?? 0, "end");
  field.dispatchEvent(new Event("input", { bubbles: true }));
}
