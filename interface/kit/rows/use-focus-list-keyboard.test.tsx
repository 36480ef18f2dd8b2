// @vitest-environment jsdom
import { fireEvent, render, screen } from "@testing-library/react";
import { useRef } from "react";
import { expect, it, vi } from "vitest";
import { useFocusListKeyboard } from "./use-focus-list-keyboard";

const IDS = ["a", "b"];

function List({ onSelect }: { onSelect: (id: string) => void }) {
  const listRef = useRef<HTMLUListElement>(null);
  const { handleListKeyDown } = useFocusListKeyboard({ itemIds: IDS, listRef, onSelect });
  return (
    <ul ref={listRef} onKeyDown={handleListKeyDown}>
      {IDS.map((id) => (
        <li key={id} tabIndex={-1} data-list-row="true" data-item-id={id}>
          {id}
        </li>
      ))}
    </ul>
  );
}

it("selects the row that the arrows reach, and stops at the ends", () => {
  const onSelect = vi.fn();
  render(<List onSelect={onSelect} />);
  screen.getByText("a").focus();
  for (const key of ["ArrowUp", "ArrowDown", "ArrowDown", "Enter", "ArrowUp"]) {
    fireEvent.keyDown(document.activeElement ?? document.body, { key });
  }
  expect(onSelect.mock.calls.flat()).toEqual(["b", "b", "a"]);
});
