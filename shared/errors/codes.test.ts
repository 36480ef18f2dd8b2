/*
 * Checks that the codes and their messages stay complete, and which text wins when a code, the
 * service's wording and the caller's fallback compete.
 */
import { expect, it } from "vitest";
import { ERROR_CODES } from "./codes";
import { DEFAULT_USER_ERROR_MESSAGE, getUserErrorMessage, USER_ERROR_MESSAGES } from "./user-messages";

it("has a message for every error code", () => {
  const codes = Object.entries(ERROR_CODES);
  // Has to be changed with every code that is added or removed, which exposes an accidental loss.
  expect(codes).toHaveLength(422);
  // Collects the offending entries, so a failure names them.
  expect(codes.filter(([name, code]) => name !== code || !USER_ERROR_MESSAGES[code])).toEqual([]);
});

// The last case guards against inherited properties, since every plain object has a toString.
it.each([
  [
    "a known code wins over the service's wording",
    "NOT_FOUND",
    { apiMessage: "No row" },
    "That item could not be found.",
  ],
  ["an unknown code shows the service's wording", "NEW_CODE", { apiMessage: "  Slow down.  " }, "Slow down."],
  [
    "blank wording gives way to the caller's",
    "NEW_CODE",
    { apiMessage: "  ", fallback: "Log in failed" },
    "Log in failed",
  ],
  ["an empty fallback stays empty", "NEW_CODE", { fallback: "" }, ""],
  ["nothing known", undefined, {}, DEFAULT_USER_ERROR_MESSAGE],
  ["a name every object has", "toString", {}, DEFAULT_USER_ERROR_MESSAGE],
])("words an error by its code: %s", (_case, code, options, message) => {
  expect(getUserErrorMessage(code, options)).toBe(message);
});
