import { act, fireEvent, screen } from "@testing-library/react";
import { onTestFinished, vi } from "vitest";

export const press = (name: string | RegExp, role = "button") => fireEvent.click(screen.getByRole(role, { name }));

export const pressWhenShown = async (name: string | RegExp, role = "button") =>
  fireEvent.click(await screen.findByRole(role, { name }));

export const fill = (label: string | RegExp, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });

/** Advances fake timers. */
export const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));

/**
 * Stops the clock until the test ends, so that countdowns don't depend on the machine's speed. Returns a function that
 * advances it.
 */
export function stopClock(): (ms: number) => void {
  const now = Date.now();
  const clock = vi.spyOn(Date, "now").mockReturnValue(now);
  onTestFinished(() => clock.mockRestore());
  return (ms) => clock.mockReturnValue(now + ms);
}

/** Signs out with the user menu and its confirmation. */
export async function signOut(): Promise<void> {
  await pressWhenShown(/^Account menu for/);
  await pressWhenShown("Sign out", "menuitem");
  await pressWhenShown("Sign out");
}

/** An answer that the test gives later. */
export function heldAnswer<Value>() {
  const ends = { resolve: (_value: Value) => {}, reject: (_failure: unknown) => {} };
  const promise = new Promise<Value>((resolve, reject) => Object.assign(ends, { resolve, reject }));
  return { promise, ...ends };
}
