import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import type { ErrorCode } from "@shared/errors/codes";

const REFUSALS: ReadonlySet<string> = new Set<ErrorCode>([
  "FORBIDDEN",
  "INSUFFICIENT_ROLE",
  "ORG_MEMBERSHIP_NOT_FOUND",
  "ORG_PERMISSION_DENIED",
  "SUBTREE_ACCESS_DENIED",
  "TEAM_DELETED",
  "TEAM_NOT_FOUND",
]);

/**
 * Whether the service has refused to show something. Members may not read everything, so a refused list counts as
 * empty, but a failed one doesn't.
 */
export const isRefusal = (failure: unknown): boolean => REFUSALS.has(normalizeAuthIpcError(failure).code);
