import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { resolveErrorMessage } from "../base/error-messages";

/** A failure that is returned instead of thrown, for callers that show it beside a field. */
export interface FailureResult {
  ok: false;
  code: string;
  message: string;
  details: Record<string, unknown> | undefined;
}

export function toFailure(failure: unknown, fallback: string): FailureResult {
  const { code, details } = normalizeAuthIpcError(failure);
  return { ok: false, code, message: resolveErrorMessage(failure, fallback), details };
}
