import { clamp } from "@shared/common/clamp";
import { type KeyboardEvent, useRef } from "react";
import { flushSync } from "react-dom";

/** Focus and keys for a row of inputs that hold one character of a code each. The code never has gaps. */
export function useCodeCells(code: string, onChange: (code: string) => void) {
  const rowRef = useRef<HTMLDivElement>(null);

  /** Selects the cell's character, so that typing replaces it. */
  function focusCell(index: number) {
    const cells = [...(rowRef.current?.querySelectorAll("input") ?? [])];
    const cell = cells[clamp(index, 0, cells.length - 1)];
    cell?.focus();
    cell?.select();
  }

  function write(next: string, focusedCell: number) {
    // Render first: the new character has to be there to be selected.
    flushSync(() => onChange(next));
    focusCell(focusedCell);
  }

  /** Types a character and moves on, or removes the cell's character if the text is empty. */
  const fill = (index: number, char: string) =>
    write(code.slice(0, index) + char + code.slice(index + 1), char ? index + 1 : index);

  function editByKey(event: KeyboardEvent, index: number) {
    const { key } = event;
    if (key === "Backspace" && (code[index] || index > 0)) {
      event.preventDefault();
      fill(code[index] ? index : index - 1, "");
    } else if (key === "ArrowLeft" || key === "ArrowRight") {
      event.preventDefault();
      focusCell(key === "ArrowLeft" ? index - 1 : index + 1);
    }
  }

  return { rowRef, focusCell, write, fill, editByKey };
}
