import {
  DEVICE_OFFLINE_USER_MESSAGE,
  SERVER_UNAVAILABLE_USER_MESSAGE,
  SERVER_UNREACHABLE_WHILE_ONLINE_MESSAGE,
} from "@shared/errors/connectivity";
import { DEFAULT_USER_ERROR_MESSAGE, getUserErrorMessage } from "@shared/errors/user-messages";
import { afterEach, expect, it, onTestFinished, vi } from "vitest";
import { isConnectivityUserMessage, resolveEnglishErrorMessage, resolveErrorMessage } from "./error-messages";
import { generalFormError, mapApiErrorToFields, resolveFieldErrorMessage } from "./field-errors";
import { i18n } from "./i18n";

afterEach(() => vi.unstubAllGlobals());

const CANCELLED = "Passkey sign-in was cancelled. Try again when you are ready.";
const platformError = "The operation either timed out or was not allowed. See: https://www.w3.org/TR/webauthn-2/.";

it.each([
  [{ code: "INTERNAL_ERROR", message: platformError }, CANCELLED],
  [new Error("Passkey window closed"), CANCELLED],
  // Timeouts and cancellations that aren't about passkeys keep their message.
  [new Error("GitHub connection timed out. Please try again."), "GitHub connection timed out. Please try again."],
  [new Error("Upload was cancelled"), "Upload was cancelled"],
  [{ code: "INTERNAL_ERROR", message: DEFAULT_USER_ERROR_MESSAGE }, "Couldn't save"],
  [{ code: "INTERNAL_ERROR", message: "The disk is full" }, "The disk is full"],
  [{ code: "FROM_THE_FUTURE" }, "Couldn't save"],
  [{ code: "DATABASE_UNAVAILABLE", message: "ECONNREFUSED" }, SERVER_UNAVAILABLE_USER_MESSAGE],
  [
    { code: "CONFLICT", message: "Password required before OAuth link", details: { provider: "google" } },
    "This email already has a password. Sign in with email and password instead of Google.",
  ],
  ["a bare text", "Couldn't save"],
])("words %o", (failure, message) => expect(resolveEnglishErrorMessage(failure, "Couldn't save")).toBe(message));

it.each([
  [true, SERVER_UNREACHABLE_WHILE_ONLINE_MESSAGE],
  [false, DEVICE_OFFLINE_USER_MESSAGE],
])("checks whether the device is online (%s) before it words a network error", (onLine, message) => {
  vi.stubGlobal("navigator", { onLine });
  expect(resolveEnglishErrorMessage({ code: "NETWORK_ERROR", message: "fetch failed" })).toBe(message);
});

it("gives a form one message for each field, or a general one", () => {
  const refused = { code: "VALIDATION_ERROR", message: "Refused", details: { title: ["Too long.", "Too loud."] } };
  expect(mapApiErrorToFields(refused)).toEqual({ title: "Too long." });
  expect(resolveFieldErrorMessage(refused, "title")).toBe("Too long.");
  const general = mapApiErrorToFields({ code: "TASK_NOT_FOUND", message: "" });
  expect(Object.keys(general)).toEqual(["__general__"]);
  expect(generalFormError(general)).toBeTruthy();
  expect(generalFormError(mapApiErrorToFields(refused))).toBeNull();
});

it("words a field's error in the user's language, except for the service's own words", () => {
  onTestFinished(() => i18n.changeLanguage("en"));
  i18n.addCatalog("de", { [getUserErrorMessage("USERNAME_ALREADY_EXISTS")]: "Schon vergeben." });
  i18n.changeLanguage("de");
  expect(mapApiErrorToFields({ code: "USERNAME_ALREADY_EXISTS" })).toEqual({ username: "Schon vergeben." });
  const named = { code: "VALIDATION_ERROR", details: { username: [getUserErrorMessage("USERNAME_ALREADY_EXISTS")] } };
  expect(resolveFieldErrorMessage(named, "username")).toBe("Schon vergeben.");
  expect(mapApiErrorToFields({ code: "VALIDATION_ERROR", details: { title: ["Too long."] } })).toEqual({
    title: "Too long.",
  });
});

it("recognises a message about the connection in any language", async () => {
  expect([` ${DEVICE_OFFLINE_USER_MESSAGE} `, "Too long.", " ", null].map(isConnectivityUserMessage)).toEqual([
    true,
    false,
    false,
    false,
  ]);
  i18n.addCatalog("de", { [SERVER_UNAVAILABLE_USER_MESSAGE]: "Nicht erreichbar." });
  i18n.changeLanguage("de");
  onTestFinished(() => i18n.changeLanguage("en"));
  const shown = resolveErrorMessage({ code: "DATABASE_UNAVAILABLE" });
  expect([shown, isConnectivityUserMessage(shown)]).toEqual(["Nicht erreichbar.", true]);
});
