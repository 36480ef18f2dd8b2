import { normalizeAuthIpcError } from "@shared/errors/auth-error";

const REFUSALS = ["FORBIDDEN", "INSUFFICIENT_ROLE"];

/** Whether the request was refused because of the user's role in the team. */
export const isRoleRefusal = (failure: unknown): boolean => REFUSALS.includes(normalizeAuthIpcError(failure).code);
