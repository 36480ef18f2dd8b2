import type { KeyboardEvent, RefObject } from "react";

interface FocusListOptions {
  itemIds: readonly string[];
  listRef: RefObject<HTMLElement | null>;
  onSelect: (id: string) => void;
  rowSelector?: string;
  /** The name in the row's `dataset`. */
  idDataAttribute?: string;
}

const STEPS: Readonly<Record<string, number>> = { ArrowUp: -1, Enter: 0, ArrowDown: 1 };

/** Arrow keys for a list in which the focused row is selected. Controls inside a row keep their keys. */
export function useFocusListKeyboard({
  itemIds,
  listRef,
  onSelect,
  rowSelector = '[data-list-row="true"]',
  idDataAttribute = "itemId",
}: FocusListOptions) {
  function handleListKeyDown(event: KeyboardEvent) {
    const step = STEPS[event.key];
    if (step === undefined || itemIds.length === 0 || !listRef.current) {
      return;
    }
    const rows = [...listRef.current.querySelectorAll<HTMLElement>(rowSelector)];
    const focused = rows.findIndex((row) => row.matches(":focus"));
    if (focused === -1) {
      return;
    }
    event.preventDefault();
    const row = rows[focused + step];
    row?.focus();
    const id = row?.dataset[idDataAttribute];
    if (id) {
      onSelect(id);
    }
  }
  return { handleListKeyDown };
}
