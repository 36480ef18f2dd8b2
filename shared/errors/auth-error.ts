import { parseJson } from "../common/parse-json";
import { readField } from "../common/read-field";
import { extractCode, extractDetails, readErrorMessage } from "./read-error";
import { DEFAULT_USER_ERROR_MESSAGE, getUserErrorMessage } from "./user-messages";

/** A failure as the interface knows it. It crosses the bridge as its plain fields, since errors lose theirs there. */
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

/** The service has refused the token itself. */
export const SESSION_AUTH_CODES: ReadonlySet<string> = new Set(["UNAUTHORIZED", "TOKEN_EXPIRED", "TOKEN_INVALID"]);

const fromShape = (shape: unknown, code: string): AuthError =>
  new AuthError(readErrorMessage(shape) ?? getUserErrorMessage(code), code, extractDetails(shape));

/** The transport and the error's type name stand before a message that crossed as text. */
export function stripIpcNoise(message: string): string {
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
  return code !== null && typeof readField(parsed, "message") === "string" ? fromShape(parsed, code) : null;
}

export function normalizeAuthIpcError(failure: unknown): AuthError {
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
    if (cleaned && cleaned !== "[object Object]" && cleaned !== DEFAULT_USER_ERROR_MESSAGE) {
      return new AuthError(cleaned, "INTERNAL_ERROR");
    }
  }
  return new AuthError(DEFAULT_USER_ERROR_MESSAGE, "INTERNAL_ERROR");
}
