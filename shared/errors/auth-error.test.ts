/*
 * Checks that failures of different shapes, from plain records to text with transport prefixes,
 * end up as an AuthError with the right code and message.
 */
import { expect, it } from "vitest";
import { normalizeAuthIpcError } from "./auth-error";

/**
 * Wraps a text as Electron does when a handler fails.
 */
const crossed = (text: string) => new Error(`Error invoking remote method 'tasks:list': ${text}`);

it.each([
  ["a plain record", { code: "X", message: " Own ", details: { a: 1 } }, "X", "Own"],
  [
    "a record without wording",
    { code: "RATE_LIMITED", message: " " },
    "RATE_LIMITED",
    "Too many attempts. Please wait a minute and try again.",
  ],
  ["a failed handler's text", crossed("ApiClientError: The folder is gone"), "INTERNAL_ERROR", "The folder is gone"],
  ["a record that travelled as text", crossed('{"code":"GONE","message":"Too late"}'), "GONE", "Too late"],
  ["an object's text", crossed("[object Object]"), "INTERNAL_ERROR", "Something went wrong. Please try again."],
  ["nothing usable", null, "INTERNAL_ERROR", "Something went wrong. Please try again."],
])("reads the code and message of a failed sign-in from %s", (_case, failure, code, message) => {
  // Compares only the listed properties, so the details in the first case aren't checked.
  expect(normalizeAuthIpcError(failure)).toMatchObject({ name: "AuthError", code, message });
});
