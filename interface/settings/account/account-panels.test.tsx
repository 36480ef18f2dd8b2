// @vitest-environment jsdom
import type { Bridge } from "@shared/ipc/bridge";
import { act, fireEvent, screen, waitFor } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { maja, sessionOf } from "../../testing/bridge";
import { openSettings, PASSWORD_ONLY, refuse, verifiedMaja } from "../../testing/settings";
import { settle } from "../../testing/slow-network";
import { fill, heldAnswer, press, pressWhenShown } from "../../testing/steps";

const isDisabled = (name: string) => screen.getByRole<HTMLButtonElement>("button", { name }).disabled;

it("doesn't overwrite a bio that was changed elsewhere, and shows errors of fields that it doesn't have", async () => {
  const updateProfile = vi
    .fn<Bridge["auth"]["updateProfile"]>()
    .mockImplementation(refuse("VALIDATION_ERROR", { bio: ["The bio isn't allowed."] }));
  const { push } = await openSettings("panel=profile", { auth: { updateProfile } });
  await screen.findByLabelText("Display name");
  act(() => push({ ...sessionOf({ ...verifiedMaja, bio: "New" }), reason: "sync" }));
  fill("Username", " maja ");
  expect(screen.queryByText("You have unsaved changes")).toBeNull();

  fill("Username", "m!");
  press("Save profile");
  screen.getByText("Username must be at least 3 characters");
  fill("Username", "maja");
  fill("Display name", "  ");
  press("Save profile");
  await screen.findByText("The bio isn't allowed.");
  expect(updateProfile.mock.calls).toEqual([[{ displayName: null }]]);
});

it("also saves a name that was taken back after a save without an answer", async () => {
  const updateProfile = vi.fn<Bridge["auth"]["updateProfile"]>().mockImplementation(refuse("NETWORK_ERROR"));
  await openSettings("panel=profile", { auth: { updateProfile } });
  await screen.findByLabelText("Display name");
  for (const displayName of ["Maja", "Maja Lindqvist"]) {
    fill("Display name", displayName);
    await settle(() => press("Save profile"));
    expect(updateProfile).toHaveBeenLastCalledWith({ displayName });
  }
});

it.each([
  [verifiedMaja, true, ["Change"]],
  [maja, true, ["Resend link"]],
  [maja, false, []],
])("offers for the address what fits the account (%#)", async (user, hasPassword, offered) => {
  await openSettings("", { auth: { getAuthMethods: async () => ({ ...PASSWORD_ONLY, hasPassword }) } }, user);
  await screen.findByText("Signed in with");
  expect(["Change", "Resend link"].filter((name) => screen.queryByRole("button", { name }))).toEqual(offered);
});

it("tells a refused change of address in its row", async () => {
  await openSettings("", { auth: { requestEmailChange: refuse("EMAIL_CHANGE_PENDING") } });
  await pressWhenShown("Change");
  press("Send email");
  await screen.findByText("You already have a pending email change. Check your inbox.");
});

it("doesn't offer to delete the account until its sign-in methods are loaded", async () => {
  await openSettings("panel=profile", { auth: { getAuthMethods: refuse("FORBIDDEN") } });
  await screen.findByLabelText("Display name");
  await act(async () => {});
  expect([screen.queryByText("Signed in with"), screen.queryByText("Change")]).toEqual([null, null]);

  press("Privacy & data");
  await pressWhenShown("Delete account…");
  await screen.findByRole("alert");
  expect(isDisabled("Continue")).toBe(true);
});

it('asks an account without a password only for the word "DELETE", and shows a failure after Escape too', async () => {
  const answer = heldAnswer<never>();
  const deleteAccount = vi.fn(() => answer.promise);
  const getAuthMethods: Bridge["auth"]["getAuthMethods"] = async () => ({
    ...PASSWORD_ONLY,
    hasPassword: false,
    linkedProviders: ["google", "apple"],
  });
  await openSettings("panel=privacy", { auth: { getAuthMethods, deleteAccount } });
  await pressWhenShown("Delete account…");
  await waitFor(() => expect(isDisabled("Continue")).toBe(false));
  press("Continue");
  screen.getByText("You sign in with Google or Apple.");
  fill("Type DELETE to confirm", "DELETE");
  const hold = screen.getByRole("button", { name: "Hold to delete account" });
  fireEvent.pointerDown(Object.assign(hold, { setPointerCapture() {} }), { button: 0 });
  await waitFor(() => expect(deleteAccount).toHaveBeenCalledExactlyOnceWith({ confirmation: "DELETE" }));

  fireEvent.keyDown(document.body, { key: "Escape" });
  await waitFor(() => expect(screen.queryByRole("alertdialog")).toBeNull());
  answer.reject({ code: "NOT_FOUND", message: "" });
  await screen.findByText(/^We couldn't delete your account right now/);
});
