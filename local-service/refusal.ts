import type { ErrorCode } from "@shared/errors/codes";
import { getUserErrorMessage } from "@shared/errors/user-messages";

/** An error that is sent to the client as the answer. Any function may throw it. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly code: ErrorCode,
    readonly details?: Record<string, unknown>,
  ) {
    super(getUserErrorMessage(code));
  }
}

export function refuse(status: number, code: ErrorCode, details?: Record<string, unknown>): never {
  throw new Refusal(status, code, details);
}
