/*
 * Checks the path of a profile edit: the draft becomes a patch of changed fields, the patch is
 * validated, and the errors of a failed save stay with their fields while the user types.
 */
import { expect, it } from "vitest";
import { updateUserProfileRequestSchema } from "./profile";
import {
  buildProfileUpdatePatch,
  isProfileFieldLiveValidationResolved,
  resolveLiveProfileFieldError,
  stickyErrorsFromSubmitFailure,
  validateProfileFieldLive,
  validateProfileUpdatePatch,
} from "./profile-form";

const saved = { displayName: "Maja", username: "maja", bio: "" };

// Each row holds the edit, the patch and the errors. An edit that only adds outer spaces gives an
// empty patch. A blank display name becomes null and passes, but a blank username stays "" and
// fails. "å" is allowed in a display name, but not in a username.
it.each([
  [{ displayName: " Maja ", username: "maja " }, {}, {}],
  [{ displayName: "  " }, { displayName: null }, {}],
  [{ username: " " }, { username: "" }, { username: "Username is required" }],
  [{ username: "ma" }, { username: "ma" }, { username: "Username must be at least 3 characters" }],
  [
    { username: "majå_1" },
    { username: "majå_1" },
    { username: "Username may only contain letters, numbers, and underscores" },
  ],
  [{ displayName: "🚲" }, { displayName: "🚲" }, { displayName: "Display name contains invalid characters" }],
  [{ displayName: "Åsa-Lena O'Neil Jr.", bio: "Hi " }, { displayName: "Åsa-Lena O'Neil Jr.", bio: "Hi" }, {}],
])("checks the profile form %o and sends %o, with the errors %o", (edit, patch, errors) => {
  const built = buildProfileUpdatePatch({ ...saved, ...edit }, saved);
  expect(built).toEqual(patch);
  expect(validateProfileUpdatePatch(built)).toEqual(errors);
  // The form and the request schema have to agree on each row, so changing a rule in only one of
  // them can fail here.
  expect(updateUserProfileRequestSchema.safeParse(built).success).toBe(Object.keys(errors).length === 0);
});

it("requires a username, but no display name", () => {
  const draft = { displayName: " ", username: " ", bio: "" };
  expect(validateProfileFieldLive("displayName", draft)).toBeNull();
  expect(validateProfileFieldLive("username", draft)).toBe("Username is required");
});

it("shows the service's error beside a profile field until its value changes", () => {
  const errors = { __general__: "No", username: "That username is already taken." };
  const sticky = stickyErrorsFromSubmitFailure(errors, saved);
  // `__general__` isn't a field of the form, so it is dropped.
  expect(sticky).toEqual({ username: { message: errors.username, valueAtError: "maja" } });
  // "maja " is still the refused value after trimming, so the service's error wins although the
  // form's own rules accept the name.
  expect(resolveLiveProfileFieldError("username", { ...saved, username: "maja " }, sticky.username)).toBe(
    errors.username,
  );
  expect(resolveLiveProfileFieldError("username", { ...saved, username: "m" }, sticky.username)).toMatch(/at least 3/);
  // "maja2" differs from the refused value and passes the form's rules, so no error is left. The
  // service hasn't checked it yet.
  expect(isProfileFieldLiveValidationResolved("username", { ...saved, username: "maja2" }, sticky.username)).toBe(true);
});
