import type { ErrorCode } from "@shared/errors/codes";

type Codes = readonly string[];

const ALREADY_MEMBER_CODES: Codes = ["ALREADY_MEMBER", "TEAM_ALREADY_MEMBER"] satisfies ErrorCode[];
/** Codes that aren't real errors. Even a successful request to join is reported as an error. */
const JOIN_INVITE_INFO_CODES: Codes = [...ALREADY_MEMBER_CODES, "TEAM_JOIN_REQUEST_EXISTS" satisfies ErrorCode];
const JOIN_INVITE_WARNING_CODES: Codes = ["INVITE_EXPIRED", "INVITE_REVOKED", "INVITE_EXHAUSTED"] satisfies ErrorCode[];

export const isAlreadyMember = (code: string | undefined): boolean => ALREADY_MEMBER_CODES.includes(code ?? "");

/** Whether the invitation has ended, so that it can be neither accepted nor declined. */
export const isInviteOver = (code: string): boolean =>
  JOIN_INVITE_WARNING_CODES.includes(code) || code === ("INVITE_NOT_FOUND" satisfies ErrorCode);

export function joinInviteAlertVariant(code = ""): "info" | "warning" | "error" {
  if (JOIN_INVITE_INFO_CODES.includes(code)) {
    return "info";
  }
  return JOIN_INVITE_WARNING_CODES.includes(code) ? "warning" : "error";
}
