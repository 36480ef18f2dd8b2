import { act, fireEvent, screen } from "@testing-library/react";
import { onTestFinished, vi } from "vitest";

export const press = (name: string | RegExp, role = "button") => fireEvent.click(screen.getByRole(role, { name }));

export const pressWhenShown = async (name: string | RegExp, role = "button") =>
  fireEvent.click(await screen.findByRole(role, { name }));

export const fill = (label: string | RegExp, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });

/** With fake timers. */
export const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));

/** Until the test ends, so that a countdown reads the same on a slow machine. Answers what sets the clock ahead. */
export function stopClock(): (ms: number) => void {
  const now = Date.now();
  const clock = vi.spyOn(Date, "now").mockReturnValue(now);
  onTestFinished(() => clock.mockRestore());
  return (ms) => clock.mockReturnValue(now + ms);
}

/** Through the user menu and its question. */
export async function signOut(): Promise<void> {
  await pressWhenShown(/^Account menu for/);
  await pressWhenShown("Sign out", "menuitem");
  await pressWhenShown("Sign out");
}

/** An answer that the test gives when it chooses. */
export function heldAnswer<Value>() {
  const ends = { resolve: (_value: Value) => {}, reject: (_failure: unknown) => {} };
  const promise = new Promise<Value>((resolve, reject) => Object.assign(ends, { resolve, reject }));
  return { promise, ...ends };
}
