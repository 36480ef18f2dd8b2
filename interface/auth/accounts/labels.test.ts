import { SERVER_UNAVAILABLE_USER_MESSAGE } from "@shared/errors/connectivity";
import { expect, it } from "vitest";
import { resolveAccountSwitchErrorMessage, resolveRemoveSavedAccountErrorMessage } from "./labels";

it.each([
  [
    { code: "SAVED_ACCOUNT_NOT_FOUND" },
    " ",
    "that account is no longer saved on this device. Remove it and sign in again.",
  ],
  [
    { code: "TOKEN_EXPIRED" },
    "Priya",
    "Could not sign in to Priya. The saved session expired — remove this account and sign in again.",
  ],
  [{ code: "DATABASE_UNAVAILABLE" }, "Priya", SERVER_UNAVAILABLE_USER_MESSAGE],
  [{ code: "NEVER_HEARD_OF", message: "" }, "Priya", "Could not switch to Priya. Try again."],
  [new Error("Exit impersonation first."), "Priya", "Exit impersonation first."],
  [null, undefined, "Could not switch accounts. Try again."],
])("words the failed switch %j", (failure, label, text) => {
  expect(resolveAccountSwitchErrorMessage(failure, label)).toBe(text);
});

it("words the removal of an account that is gone", () => {
  expect(resolveRemoveSavedAccountErrorMessage({ code: "SAVED_ACCOUNT_NOT_FOUND" }, "Priya")).toBe(
    "Priya is already removed from this device.",
  );
});
