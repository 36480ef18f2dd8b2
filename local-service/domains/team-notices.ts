import type { TeamInvitation } from "@shared/teams/invitations";
import type { TeamJoinRequest } from "@shared/teams/join-requests";
import { canInvite } from "@shared/teams/roles";
import { findByEmail, nameOf } from "../accounts";
import type { Service } from "../state";
import { notify } from "./notifications";
import type { Team } from "./team-records";

const about = ({ id, name }: Team) => ({ teamId: id, teamName: name });

/** Notifies the invited user. If nobody has an account with the address yet, nobody is notified. */
export function announceInvitation(service: Service, team: Team, invitation: TeamInvitation): void {
  const { email, inviteCode, invitedById = "", createdAt } = invitation;
  const invitee = email ? findByEmail(service, email) : undefined;
  notify(
    service,
    { to: invitee ? [invitee.id] : [] },
    {
      type: "team_invite",
      title: `Invitation to ${team.name}`,
      body: `${nameOf(service, invitedById)} invited you to join`,
      metadata: { ...about(team), inviteCode },
      createdAt,
    },
  );
}

export function announceJoinRequest(service: Service, team: Team, request: TeamJoinRequest): void {
  const reviewers = team.members.filter(({ role }) => canInvite(role));
  notify(
    service,
    { to: reviewers.map(({ userId }) => userId) },
    {
      type: "team_join_request",
      title: `${nameOf(service, request.userId)} asked to join ${team.name}`,
      body: request.message ?? "",
      metadata: { ...about(team), requestId: request.id },
      createdAt: request.createdAt,
    },
  );
}

export function announceJoinDecision(
  service: Service,
  team: Team,
  { userId }: TeamJoinRequest,
  decision: "approved" | "declined",
): void {
  const title = `Your request to join ${team.name} was ${decision}`;
  notify(service, { to: [userId] }, { type: `team_join_${decision}`, title, body: "", metadata: about(team) });
}

export function announceDeletion(service: Service, team: Team, by: string): void {
  notify(
    service,
    { to: team.members.map(({ userId }) => userId), by },
    {
      type: "team_deleted",
      title: `${team.name} was deleted`,
      body: `${nameOf(service, by)} deleted the team.`,
      metadata: about(team),
    },
  );
}
