// @vitest-environment jsdom
import { act, cleanup, render } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { RetainWhileClosing } from "./retain-while-closing";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

let exited: (() => void) | undefined;

function NoteDialog({ note, open = true, onExited }: { note: string; open?: boolean; onExited?: () => void }) {
  exited = onExited;
  return `${note} ${open ? "open" : "closing"}`;
}

const holding = (note: string | null) => (
  <RetainWhileClosing live={note !== null}>{note !== null && <NoteDialog note={note} />}</RetainWhileClosing>
);

it("shows a dialog's last content while it fades", () => {
  const { container, rerender } = render(holding("Shopping"));
  rerender(holding(null));
  expect(container.textContent).toBe("Shopping closing");
  act(() => exited?.());
  expect(container.textContent).toBe("");

  rerender(holding("Travel"));
  rerender(holding(null));
  rerender(holding("Work"));
  act(() => vi.advanceTimersByTime(1000));
  expect(container.textContent).toBe("Work open");
  rerender(holding(null));
  act(() => vi.advanceTimersByTime(1000));
  expect(container.textContent).toBe("");
});
