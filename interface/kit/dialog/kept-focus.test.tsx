// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { useKeptFocus } from "./kept-focus";
import { ModalShell } from "./modal-shell";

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

interface UpdatesProps {
  names: string;
  deleting?: string;
  isAsking?: boolean;
}

function Updates({ names, deleting, isAsking = false }: UpdatesProps) {
  useKeptFocus({ page: "", findStart: () => null, exceptIn: "tr" });
  return (
    <>
      <ul>
        {[...names].map((name) => (
          <li key={name}>
            <button type="button" disabled={name === deleting}>
              {name}
            </button>
          </li>
        ))}
      </ul>
      <ModalShell open={isAsking} onClose={() => {}} title="Delete?">
        <button type="button">Delete</button>
      </ModalShell>
    </>
  );
}

it("goes on beside a row that is deleted only some time after its question has closed", async () => {
  const { rerender } = render(<Updates names="abc" />);
  screen.getByText("c").focus();
  rerender(<Updates names="abc" isAsking />);
  const confirm = screen.getByText("Delete");
  confirm.focus();
  fireEvent.keyDown(confirm, { key: "Enter" });
  rerender(<Updates names="abc" deleting="c" />);
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  expect(document.activeElement).toBe(document.body);
  rerender(<Updates names="ab" />);
  await waitFor(() => expect(document.activeElement?.textContent).toBe("b"));
});
