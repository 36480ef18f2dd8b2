/*
 * Checks when the banner that asks to confirm an e-mail address appears, depending on the user,
 * the password, the verification and the address it was closed for.
 */
import { expect, it } from "vitest";
import { shouldShowEmailVerificationBanner } from "./email-verification";

const user = { email: "maja@harbour.com", emailVerifiedAt: null };

it.each([
  ["a new address", { user, hasPassword: true, dismissedEmail: "old@harbour.com" }, true],
  ["the address it was closed for", { user, hasPassword: true, dismissedEmail: " Maja@Harbour.com" }, false],
  ["no address at all", { user: { ...user, email: "" }, hasPassword: true, dismissedEmail: "" }, true],
  ["a provider's account", { user, hasPassword: false, dismissedEmail: null }, false],
  [
    "a verified address",
    { user: { ...user, emailVerifiedAt: "2026-01-02T03:04:05Z" }, hasPassword: true, dismissedEmail: null },
    false,
  ],
  ["nobody", { user: null, hasPassword: true, dismissedEmail: null }, false],
])("asks to confirm the e-mail address for %s: %s", (_case, input, shown) =>
  expect(shouldShowEmailVerificationBanner(input)).toBe(shown),
);
