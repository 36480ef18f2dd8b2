// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useRef } from "react";
import { afterEach, expect, it, vi } from "vitest";
import { useFocusListKeyboard } from "./use-focus-list-keyboard";
import { WindowedList } from "./windowed-list";

afterEach(cleanup);

function List({ ids, onSelect }: { ids: readonly string[]; onSelect: (id: string) => void }) {
  const listRef = useRef<HTMLDivElement>(null);
  const { handleListKeyDown } = useFocusListKeyboard({ itemIds: ids, listRef, onSelect });
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it hears the keys of its rows
    <div ref={listRef} onKeyDown={handleListKeyDown}>
      <WindowedList
        items={ids}
        getId={String}
        renderItem={(id) => (
          <button type="button" data-list-row="true" data-item-id={id}>
            {id}
          </button>
        )}
      />
    </div>
  );
}

const pressKey = (key: string) => fireEvent.keyDown(document.activeElement ?? document.body, { key });

it("selects the row that the arrows reach, and stops at the ends", () => {
  const onSelect = vi.fn();
  render(<List ids={["a", "b"]} onSelect={onSelect} />);
  screen.getByText("a").focus();
  for (const key of ["ArrowUp", "ArrowDown", "ArrowDown", "Enter", "ArrowUp"]) {
    pressKey(key);
  }
  expect(onSelect.mock.calls.flat()).toEqual(["b", "b", "a"]);
});

it.each([
  ["ArrowDown", "6"],
  ["ArrowUp", "4"],
])("reaches the neighbour of a row that was scrolled out of sight with %s", (key, reached) => {
  const onSelect = vi.fn();
  render(<List ids={Array.from({ length: 500 }, (_, index) => String(index))} onSelect={onSelect} />);
  screen.getByText("5").focus();
  vi.spyOn(screen.getByRole("list"), "getBoundingClientRect").mockReturnValue(new DOMRect(0, -8000));
  fireEvent.scroll(window);
  expect(screen.queryByText("9")).toBeNull();
  pressKey(key);
  expect(onSelect).toHaveBeenCalledExactlyOnceWith(reached);
});
