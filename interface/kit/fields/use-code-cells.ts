import { clamp } from "@shared/common/clamp";
import { type KeyboardEvent, useRef } from "react";
import { flushSync } from "react-dom";

/** Focus and keys of a row of inputs, each for one character of a code. The code never has a gap. */
export function useCodeCells(code: string, onChange: (code: string) => void) {
  const rowRef = useRef<HTMLDivElement>(null);

  /** Selects the character, so that the next one takes its place. */
  function focusCell(index: number) {
    const cells = [...(rowRef.current?.querySelectorAll("input") ?? [])];
    const cell = cells[clamp(index, 0, cells.length - 1)];
    cell?.focus();
    cell?.select();
  }

  function write(next: string, focusedCell: number) {
    // The cell must hold its new character before that is selected.
    flushSync(() => onChange(next));
    focusCell(focusedCell);
  }

  /** A character moves the focus on. An empty text takes the cell's character out. */
  const fill = (index: number, char: string) =>
    write(code.slice(0, index) + char + code.slice(index + 1), char ? index + 1 : index);

  function handleKey(event: KeyboardEvent, index: number) {
    const { key } = event;
    if (key === "Backspace" && (code[index] || index > 0)) {
      event.preventDefault();
      fill(code[index] ? index : index - 1, "");
    } else if (key === "ArrowLeft" || key === "ArrowRight") {
      event.preventDefault();
      focusCell(key === "ArrowLeft" ? index - 1 : index + 1);
    }
  }

  return { rowRef, focusCell, write, fill, handleKey };
}
