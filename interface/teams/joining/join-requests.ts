import { msg } from "@shared/i18n/msg";
import type { TeamJoinRequest } from "@shared/teams/join-requests";
import type { Team } from "@shared/teams/teams";
import { t } from "../../base/i18n";

export type JoinRequestDecision = "approve" | "decline";

const JOIN_REQUESTS_SECTION = "requests";

export const submitJoinRequestDecision = (teamId: string, requestId: string, decision: JoinRequestDecision) =>
  decision === "approve"
    ? window.teams.approveJoinRequest(teamId, requestId)
    : window.teams.declineJoinRequest(teamId, requestId);

/** The inbox knows no name. */
export function joinRequestDecisionMessage(decision: JoinRequestDecision, name?: string): string {
  if (decision === "approve") {
    return name ? `${name} joined the team` : t("Request approved");
  }
  return name ? `Declined ${name}'s request` : t("Request declined");
}

export const joinRequestDecisionErrorFallback = (decision: JoinRequestDecision): string =>
  decision === "approve" ? msg("Could not approve the request") : msg("Could not decline the request");

export const joinRequestName = ({ displayName, username }: Pick<TeamJoinRequest, "displayName" | "username">): string =>
  displayName?.trim() || username;

export const withoutJoinRequest = (requests: readonly TeamJoinRequest[], requestId: string): TeamJoinRequest[] =>
  requests.filter(({ id }) => id !== requestId);

export const isJoinRequestsSection = (params: URLSearchParams): boolean =>
  params.get("section") === JOIN_REQUESTS_SECTION;

interface JoinRequestsBlock {
  canReview: boolean;
  joinPolicy: Team["joinPolicy"];
  requestCount: number;
  /** The address points at the block. */
  focused: boolean;
}

export const shouldShowJoinRequests = ({ canReview, joinPolicy, requestCount, focused }: JoinRequestsBlock): boolean =>
  canReview && (joinPolicy === "request" || requestCount > 0 || focused);
