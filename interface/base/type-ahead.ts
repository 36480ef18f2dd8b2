import { isEditableFocusTarget } from "./shortcut-targets";
import { MODIFIERS } from "./stray-keys";

/** If no field has appeared by then, none will. */
const GIVE_UP_MS = 10_000;

let running = new AbortController();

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
  signal.addEventListener("abort", () => clearTimeout(timer));
  let typed = "";

  window.addEventListener(
    "keydown",
    (event) => {
      const { key, target, repeat } = event;
      const isCommand = (event.ctrlKey || event.altKey || event.metaKey) && !event.getModifierState("AltGraph");
      if (MODIFIERS.includes(key)) {
        return;
      }
      if (isCommand || isEditableFocusTarget(target) || (key.length > 1 && key !== "Backspace")) {
        endTypeAhead();
        return;
      }
      event.preventDefault();
      event.stopImmediatePropagation();
      // The shortcut's own key may still be held down.
      if (!repeat) {
        typed = key === "Backspace" ? typed.slice(0, -1) : typed + key;
      }
    },
    options,
  );
  window.addEventListener("pointerdown", endTypeAhead, options);
  window.addEventListener(
    "focusin",
    ({ target }) => {
      if (target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) {
        endTypeAhead();
        // A new field may still be selecting its text.
        queueMicrotask(() => typed && typeInto(target, typed));
      }
    },
    options,
  );
}

function typeInto(field: HTMLInputElement | HTMLTextAreaElement, text: string) {
  field.setRangeText(text, field.selectionStart ?? 0, field.selectionEnd ?? 0, "end");
  field.dispatchEvent(new Event("input", { bubbles: true }));
}
