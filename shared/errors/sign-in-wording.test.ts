/*
 * Checks which sentence a failed sign-in leads to. The cases pass plain objects as errors or
 * details, among them "myspace" as a provider that isn't known, to show where unknown names are
 * dropped and where they change the whole answer.
 */
import { expect, it } from "vitest";
import {
  resolveAuthEntryErrorMessage,
  resolveEmailAlreadyExistsMessage,
  resolveInvalidCredentialsMessage,
  resolveOAuthPasswordRequiredMessage,
} from "./sign-in-wording";

// Spaces around a message are ignored, but upper and lower case count, so "request failed" is not
// recognized.
it.each([
  [{ code: "NOT_FOUND" }, true],
  [{ message: " Request failed " }, true],
  [{ message: "request failed" }, false],
  [{ code: "INVALID_CREDENTIALS", message: "No" }, false],
  [null, false],
])("sees whether %o means that the service can't be reached: %s", (failure, expected) =>
  expect(resolveAuthEntryErrorMessage(failure) !== null).toBe(expected),
);

// The article follows the first name after sorting: "A Google or Apple", though the service listed
// Apple first.
it.each([
  [["apple"], "An Apple account with this email already exists. Try signing in with Apple instead."],
  [
    ["apple", "google", "apple"],
    "A Google or Apple account with this email already exists. Try signing in with Google or Apple instead.",
  ],
  [["google", "myspace"], "An account with this email already exists. Try signing in instead."],
])("names the providers %j of an existing account", (linkedProviders, message) =>
  expect(resolveEmailAlreadyExistsMessage({ linkedProviders })).toBe(message),
);

// Here the unknown provider is skipped and the others keep the service's order. A plain string
// instead of a list counts as no providers.
it.each([
  [
    ["apple", "myspace", "google"],
    "This account uses Apple or Google sign-in. Try signing in with Apple or Google instead.",
  ],
  [["myspace"], "Incorrect email or password."],
  ["google", "Incorrect email or password."],
])("suggests the other ways to sign in after a wrong password: %j", (linkedProviders, message) =>
  expect(resolveInvalidCredentialsMessage({ linkedProviders })).toBe(message),
);

// An unknown provider falls back to the linked one, but only if there is exactly one; with two,
// none is named.
it.each([
  [{ provider: "microsoft" }, "instead of Microsoft."],
  [{ provider: "myspace", linkedProviders: ["apple"] }, "instead of Apple."],
  [{ linkedProviders: ["apple", "google"] }, "and password instead."],
])("suggests signing in with the password to an account that has one: %o", (details, ending) =>
  expect(resolveOAuthPasswordRequiredMessage(details).endsWith(ending)).toBe(true),
);
