/*
 * Checks which wording wins when an account e-mail request fails, from the status code down to the
 * last fallback.
 */
import { expect, it } from "vitest";
import { resolveEmailVerificationSendErrorMessage, resolveForgotPasswordErrorMessage } from "./account-mail-wording";
import { SERVER_UNAVAILABLE_USER_MESSAGE } from "./connectivity";

/**
 * Spelled out here, so the cases that use it depend on the general message having exactly this
 * text.
 */
const DEFAULT = "Something went wrong. Please try again.";
const OLD_PROCESS = "No handler registered for 'auth:forgotPassword'";

// A string only has to occur in the result, while a pattern can tie the match to the start. In the
// first case, status 503 wins over the code RATE_LIMITED.
it.each([
  [{ code: "RATE_LIMITED", statusCode: 503 }, SERVER_UNAVAILABLE_USER_MESSAGE],
  [{ code: "REQUEST_FAILED", message: "Request failed" }, /^The server could not complete/],
  [{ code: "REQUEST_FAILED", message: DEFAULT }, /^Password reset is not available/],
  [{ code: "OTHER", message: OLD_PROCESS }, "Restart the desktop app and try again."],
  [{ code: "OTHER", message: " Not today. " }, "Not today."],
  [{ message: DEFAULT }, "Could not send reset instructions. Try again."],
])("describes why a password reset failed with %o", (failure, message) =>
  expect(resolveForgotPasswordErrorMessage(failure)).toMatch(message),
);

it.each([
  [{ code: "FORBIDDEN", message: "No" }, /while impersonating/],
  [{ message: OLD_PROCESS }, "Restart the desktop app to load the verification email update."],
  [undefined, "Could not send verification email. Try again."],
])("describes why a verification e-mail failed with %o", (failure, message) =>
  expect(resolveEmailVerificationSendErrorMessage(failure)).toMatch(message),
);
