import { z } from "zod";
import type { ErrorCode } from "../errors/codes";
import { getUserErrorMessage } from "../errors/user-messages";

export const teamDeletedReasonSchema = z.enum(["owner_account_deleted", "manual"]);

export const teamDeletedDetailsSchema = z.object({ reason: teamDeletedReasonSchema.optional() });
export type TeamDeletedDetails = z.infer<typeof teamDeletedDetailsSchema>;

export const TEAM_GONE_CODES: ReadonlySet<unknown> = new Set(["TEAM_DELETED"]);

/** The service refuses all requests for a team with one of these if it was deleted or the user is no longer in it. */
export const LOST_TEAM_CODES: readonly ErrorCode[] = ["TEAM_NOT_FOUND", "TEAM_DELETED", "TEAM_DELETED_OWNER_ACCOUNT"];

export const isTeamGoneError = (code: unknown): boolean => TEAM_GONE_CODES.has(code);

/** The message for a deleted team, or null if the error has another reason. */
export function resolveTeamGoneMessage(code: unknown, details: unknown): string | null {
  if (!isTeamGoneError(code)) {
    return null;
  }
  const reason = teamDeletedDetailsSchema.safeParse(details).data?.reason;
  return getUserErrorMessage(reason === "owner_account_deleted" ? "TEAM_DELETED_OWNER_ACCOUNT" : "TEAM_DELETED");
}
