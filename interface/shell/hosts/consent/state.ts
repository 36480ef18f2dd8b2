/*
 * Defines the state of the consent dialog and the rules that derive new values from it: which
 * teams may be selected, when approval may be sent, and what a failure changes. The failure
 * functions return only the fields that change, so the caller has to merge them into the current
 * state. Loading and approving share `finalFailurePatch`, so an expired request or an invalid
 * client ends both in the same way.
 */
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import {
  canApproveOAuthRequest,
  OAUTH_MAX_APPROVED_TEAMS,
  type OAuthRequest,
  type OAuthRequestTeam,
} from "@shared/integrations/outside-apps";
import { toOpenableLinkUrl } from "../../../app/links";
import { resolveErrorMessage } from "../../../base/error-messages";
import { t } from "../../../base/i18n";

export interface ConsentState {
  phase: "idle" | "loading" | "ready" | "submitting" | "done" | "expired" | "blocked" | "error";
  request: OAuthRequest | null;
  /** The ids of the teams, in the order in which they were selected. */
  selected: readonly string[];
  teamError: string | null;
  banner: string | null;
  /** True until the request has been loaded again. */
  approveBlocked: boolean;
  failureMessage: string | null;
}

export const NO_CONSENT: ConsentState = {
  phase: "idle",
  request: null,
  selected: [],
  teamError: null,
  banner: null,
  approveBlocked: false,
  failureMessage: null,
};

/**
 * Keeps the order of the selection and drops ids that are no longer in `teams` or no longer
 * eligible.
 */
export const pruneTeamSelection = (teams: readonly OAuthRequestTeam[], selected: readonly string[]): string[] =>
  selected.filter((teamId) => teams.some(({ id, eligible }) => id === teamId && eligible));

export function toggleTeamSelection(teams: readonly OAuthRequestTeam[], selected: readonly string[], teamId: string) {
  if (selected.includes(teamId)) {
    return selected.filter((id) => id !== teamId);
  }
  // The new id goes through `pruneTeamSelection`, so an unknown or ineligible team adds nothing.
  // Below the limit, ["a"] and an eligible "b" give ["a", "b"]. At the limit the same array comes
  // back.
  return selected.length < OAUTH_MAX_APPROVED_TEAMS ? [...selected, ...pruneTeamSelection(teams, [teamId])] : selected;
}

export const hasEligibleTeam = ({ teams }: OAuthRequest): boolean => teams.some(({ eligible }) => eligible);

export const canSubmitApprove = ({ phase, request, selected, approveBlocked }: ConsentState): boolean =>
  phase === "ready" && request !== null && !approveBlocked && canApproveOAuthRequest(request.teams, selected);

export const getConsentErrorCode = (failure: unknown): string => normalizeAuthIpcError(failure).code;

/** The state after errors that make it impossible to continue. */
function finalFailurePatch(code: string): Partial<ConsentState> | null {
  // Other codes give null, which lets the callers fall back to a failure of their own with `??`.
  const phase = code === "OAUTH_REQUEST_EXPIRED" ? "expired" : code === "OAUTH_CLIENT_INVALID" ? "blocked" : null;
  return phase && { phase, failureMessage: t(getUserErrorMessage(code)) };
}

export const classifyLoadFailure = (failure: unknown): Partial<ConsentState> =>
  finalFailurePatch(getConsentErrorCode(failure)) ?? {
    phase: "error",
    failureMessage: resolveErrorMessage(failure, "Could not load this connection request"),
  };

export function approveFailurePatch(failure: unknown, selected: readonly string[]): Partial<ConsentState> {
  const { code, details } = normalizeAuthIpcError(failure);
  switch (code) {
    case "OAUTH_TEAM_NOT_ALLOWED": {
      // The details are unchecked data, so anything but an array counts as no refused teams. With
      // "a" and "b" selected and "b" refused, "a" stays selected for the next attempt.
      const refused: unknown[] = Array.isArray(details?.teamIds) ? details.teamIds : [];
      return {
        phase: "ready",
        teamError: t(getUserErrorMessage(code)),
        selected: selected.filter((id) => !refused.includes(id)),
      };
    }
    case "INSUFFICIENT_ROLE":
      // The phase goes back to "ready", so `approveBlocked` is what keeps `canSubmitApprove` false
      // here.
      return { phase: "ready", banner: t("Only team owners and admins can connect apps"), approveBlocked: true };
    case "VALIDATION_ERROR":
      return { phase: "ready", teamError: t("Choose at least one team") };
    default:
      return (
        finalFailurePatch(code) ?? {
          phase: "ready",
          banner: resolveErrorMessage(failure, "Could not approve this request"),
        }
      );
  }
}

export function getRedirectToOpen(decision: { redirectUrl: string; openInBrowser: boolean }): string | null {
  const url = toOpenableLinkUrl(decision.redirectUrl);
  // Other schemes give null even if `openInBrowser` is set.
  return decision.openInBrowser && url?.startsWith("https:") ? url : null;
}
