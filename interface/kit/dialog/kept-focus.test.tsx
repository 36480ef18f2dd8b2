// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { useKeptFocus } from "./kept-focus";

afterEach(cleanup);

function Chips({ names }: { names: string }) {
  useKeptFocus({ page: "", findStart: () => null, exceptIn: "tr" });
  return [...names].map((name) => (
    <button key={name} type="button">
      {name}
    </button>
  ));
}

it.each([
  ["abcd", "b", "c"],
  ["abcd", "d", "c"],
  ["a", "a", undefined],
])("of the buttons %s, leaves the focus of a removed %s to %s", async (names, removed, next) => {
  const { rerender } = render(<Chips names={names} />);
  const button = screen.getByText(removed);
  button.focus();
  fireEvent.keyDown(button, { key: "Enter" });
  // A browser takes the focus away from a control that is removed.
  act(() => button.blur());
  rerender(<Chips names={names.replace(removed, "")} />);
  await waitFor(() => expect(document.activeElement?.textContent).toBe(next ?? ""));
});
