import type { KeyboardEvent, RefObject } from "react";

interface FocusListOptions {
  itemIds: readonly string[];
  listRef: RefObject<HTMLElement | null>;
  onSelect: (id: string) => void;
  rowSelector?: string;
  /** As a key of the row's `dataset`. */
  idDataAttribute?: string;
}

const STEPS: Readonly<Record<string, number>> = { ArrowUp: -1, Enter: 0, ArrowDown: 1 };

/** For a list whose selection follows the focus. Keys aimed at a control inside a row are left to it. */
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
