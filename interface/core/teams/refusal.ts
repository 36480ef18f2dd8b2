import { normalizeAuthIpcError } from "@shared/errors/auth-error";

const REFUSALS = ["FORBIDDEN", "INSUFFICIENT_ROLE"];

/** Whether the user's role in the team doesn't allow what was asked for. */
export const isRoleRefusal = (failure: unknown): boolean => REFUSALS.includes(normalizeAuthIpcError(failure).code);
