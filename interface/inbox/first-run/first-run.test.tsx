// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { App } from "../../start/app";
import { installBridge, maja, sessionOf } from "../../testing/bridge";
import { placeTipCard } from "./tour-geometry";

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const at = (top: number, left: number) => ({ top, left, width: 100, height: 40 });

it.each([
  ["in the middle without a target", null, 900, 168, { top: 166, left: 290, maxWidth: 320 }],
  ["below its target", at(100, 200), 900, 168, { top: 152, left: 200, maxWidth: 320 }],
  ["above a target near the foot", at(400, 2), 900, 168, { top: 220, left: 16, maxWidth: 320 }],
  ["inside the right edge", at(0, 850), 900, 168, { top: 52, left: 564, maxWidth: 320 }],
  ["at the top when it is too tall", at(100, 50), 300, 600, { top: 16, left: 16, maxWidth: 268 }],
])("places the card %s", (_, target, viewportWidth, cardHeight, place) =>
  expect(placeTipCard({ target, viewportWidth, viewportHeight: 500, cardHeight })).toEqual(place),
);

it("keeps the setup open if a name is refused, and can be skipped even if the storage is full", async () => {
  location.hash = "#/home/nowhere";
  const updateProfile = vi.fn(() => Promise.reject({ code: "DATABASE_UNAVAILABLE", message: "" }));
  const { push } = installBridge({ auth: { updateProfile } }, maja);
  localStorage.clear();
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new Error("Full");
  });
  render(<App />);

  const field = await screen.findByLabelText("What should we call you?");
  fireEvent.change(field, { target: { value: " Maja L " } });
  fireEvent.click(screen.getByRole("button", { name: "Get started" }));
  await waitFor(() => expect(field.getAttribute("aria-invalid")).toBe("true"));
  expect(updateProfile.mock.calls).toEqual([[{ displayName: "Maja L" }]]);
  fireEvent.click(screen.getByRole("button", { name: "Skip setup" }));
  await waitFor(() => expect(screen.queryByRole("dialog")).toBeNull());

  const nora = { ...maja, id: "7d9f3a52-0d55-4c5e-9c3f-6f0f6f3a1b11", displayName: "Nora" };
  act(() => push({ ...sessionOf(nora), reason: "sync" }));
  expect(await screen.findByLabelText("What should we call you?")).toHaveProperty("value", "Nora");
  act(() => push({ ...sessionOf(maja), reason: "sync" }));
  await act(() => new Promise((resolve) => setTimeout(resolve, 10)));
  expect(screen.queryByRole("dialog")).toBeNull();
});
