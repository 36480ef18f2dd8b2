// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { optionProps, useCombobox } from "./use-combobox";

afterEach(cleanup);

const choose = vi.fn();

function Cities({ names, search = "" }: { names: readonly string[]; search?: string }) {
  const { list, inputProps, takeKey } = useCombobox({
    ids: names,
    search,
    onSelect: (index) => choose(names[index]),
  });
  return (
    <>
      <input {...inputProps} onKeyDown={takeKey} />
      {names.map((name, index) => (
        <button key={name} {...optionProps(list, index)} type="button">
          {name}
        </button>
      ))}
    </>
  );
}

const field = () => screen.getByRole("combobox");
const active = () => document.getElementById(field().getAttribute("aria-activedescendant") ?? "")?.textContent;
const press = (key: string) => fireEvent.keyDown(field(), { key });

it("takes the option that was read out, even if further results arrive above it just before Enter", () => {
  const { rerender } = render(<Cities names={["Delft", "Lund"]} />);
  expect(active()).toBe("Delft");
  press("ArrowDown");
  rerender(<Cities names={["Aarhus", "Delft", "Lund"]} />);
  expect(active()).toBe("Lund");
  press("Enter");
  expect(choose.mock.calls).toEqual([["Lund"]]);

  rerender(<Cities names={["Aarhus", "Lund"]} search="u" />);
  expect(active()).toBe("Aarhus");
});

it("leaves Enter to the form while the list is closed, and to the input method while it composes", () => {
  const { rerender } = render(<Cities names={[]} />);
  expect([press("Enter"), field().getAttribute("aria-expanded")]).toEqual([true, "false"]);
  rerender(<Cities names={["Delft"]} />);
  expect(fireEvent.keyDown(field(), { key: "Enter", isComposing: true })).toBe(true);
  expect(press("Enter")).toBe(false);
});
