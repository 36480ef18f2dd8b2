/*
 * Turns whatever a failed call across the bridge throws into an AuthError with a code and a
 * readable message. A code on the failure itself is used first. Otherwise the error's text is
 * stripped of prefixes and read as JSON, then as plain wording, and the general message comes
 * last.
 */
import { parseJson } from "../common/parse-json";
import { readField } from "../common/read-field";
import { extractCode, extractDetails, readErrorMessage } from "./read-error";
import { DEFAULT_USER_ERROR_MESSAGE, getUserErrorMessage } from "./user-messages";

/** An error as the interface sees it. Only its plain fields cross the bridge, because error objects would lose them. */
export class AuthError extends Error {
  override readonly name = "AuthError";

  constructor(
    message: string,
    readonly code: string,
    readonly details?: Record<string, unknown>,
  ) {
    super(message);
  }
}

/** The service has rejected the access token. */
export const SESSION_AUTH_CODES: ReadonlySet<string> = new Set(["UNAUTHORIZED", "TOKEN_EXPIRED", "TOKEN_INVALID"]);

const fromShape = (shape: unknown, code: string): AuthError =>
  new AuthError(readErrorMessage(shape) ?? getUserErrorMessage(code), code, extractDetails(shape));

/** Removes the prefixes that the transport adds to an error's message. */
export function stripIpcNoise(message: string): string {
  // The order matters, as each pattern matches only at the start: the class name becomes reachable
  // once the remote method prefix is gone.
  return message
    .replace(/^Error invoking remote method '[^']*':\s*/i, "")
    .replace(/^AuthClientError:\s*/i, "")
    .replace(/^ApiClientError:\s*/i, "")
    .trim();
}

export function parseJsonIpcPayload(text: string): AuthError | null {
  if (!text.startsWith("{")) {
    return null;
  }
  const parsed = parseJson(text);
  const code = extractCode(parsed);
  // Without both a code and a text message, the JSON isn't taken for an error record.
  return code !== null && typeof readField(parsed, "message") === "string" ? fromShape(parsed, code) : null;
}

export function normalizeAuthIpcError(failure: unknown): AuthError {
  // Makes a second call harmless: code and details stay as they are.
  if (failure instanceof AuthError) {
    return failure;
  }
  const code = extractCode(failure);
  if (code !== null) {
    return fromShape(failure, code);
  }
  if (failure instanceof Error) {
    const cleaned = stripIpcNoise(failure.message);
    const parsed = parseJsonIpcPayload(cleaned);
    if (parsed) {
      return parsed;
    }
    // These texts tell the user nothing, so they fall through to the general message.
    if (cleaned && cleaned !== "[object Object]" && cleaned !== DEFAULT_USER_ERROR_MESSAGE) {
      return new AuthError(cleaned, "INTERNAL_ERROR");
    }
  }
  return new AuthError(DEFAULT_USER_ERROR_MESSAGE, "INTERNAL_ERROR");
}
