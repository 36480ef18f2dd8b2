// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { Announcer, TYPING_PAUSE_MS } from "../announcer";
import { FieldError } from "./field-error";

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it("doesn't interrupt the typing with an error, and says it after a pause", () => {
  vi.useFakeTimers();
  const form = (error: string) => (
    <>
      <input />
      <FieldError>{error}</FieldError>
      <Announcer />
    </>
  );
  const { rerender } = render(form(""));
  const wait = (share: number) => act(() => vi.advanceTimersByTime(TYPING_PAUSE_MS * share));

  fireEvent.input(screen.getByRole("textbox"));
  rerender(form("Type DELETE exactly to confirm."));
  wait(0.8);
  fireEvent.input(screen.getByRole("textbox"));
  wait(0.8);
  expect(screen.queryByRole("alert")).toBeNull();
  screen.getByText("Type DELETE exactly to confirm.");
  wait(0.6);
  expect(screen.getByRole("alert").textContent).toBe("Type DELETE exactly to confirm.");

  rerender(form("Another error"));
  expect(screen.getByRole("alert").textContent).toBe("Another error");
});
