import { hasMinTeamRole, type TeamRole } from "@shared/teams/roles";
import { type Member, roleAmong } from "../access";
import { refuse } from "../refusal";
import type { Caller } from "../routes";
import type { Service } from "../state";
import type { ServiceEvent } from "../stream";
import { deletedTeams, type StoredMember, type Team, teams } from "./team-records";

/** From the team up to the root of its hierarchy. */
export function chainOf(service: Service, teamId: string): Team[] {
  const team = teams.find(service, teamId)?.record;
  return team ? [team, ...(team.parentTeamId ? chainOf(service, team.parentTeamId) : [])] : [];
}

/** All teams below, each after the one that it sits in. */
export function subtreeOf(service: Service, teamId: string): Team[] {
  const children = teams.all(service).filter(({ record }) => record.parentTeamId === teamId);
  return children.flatMap(({ record }) => [record, ...subtreeOf(service, record.id)]);
}

/** Who has a say in the team: its members, and as owners those who own a team above it. */
export function peopleOf(service: Service, teamId: string): readonly Member[] {
  const [team, ...above] = chainOf(service, teamId);
  const owners = above.flatMap(({ members }) => members.filter(({ role }) => role === "owner"));
  const ownersById = new Map(owners.map((owner) => [owner.userId, owner]));
  const members = team?.members ?? [];
  return owners.length === 0
    ? members
    : [...ownersById.values(), ...members.filter(({ userId }) => !ownersById.has(userId))];
}

export const roleIn = (service: Service, teamId: string, userId: string): TeamRole | null =>
  roleAmong(service.membersOf(teamId), userId);

export function tell(service: Service, people: readonly { userId: string }[], event: ServiceEvent): void {
  for (const userId of new Set(people.map((person) => person.userId))) {
    service.streams.send(userId, event);
  }
}

/** Those who come or go have another list of teams from then on. */
export function setMembers(service: Service, team: Team, members: readonly StoredMember[]): void {
  teams.changeById(service, team.id, { members });
  tell(service, [...team.members, ...members], { type: "team.members.changed", teamId: team.id });
  tell(service, [...except(members, team.members), ...except(team.members, members)], { type: "teams.changed" });
}

function except(people: readonly StoredMember[], others: readonly StoredMember[]): StoredMember[] {
  const otherIds = new Set(others.map(({ userId }) => userId));
  return people.filter(({ userId }) => !otherIds.has(userId));
}

/** Anybody may look at a public team. */
export function teamOnView(service: Service, teamId: string, userId: string): Team {
  if (deletedTeams.find(service, teamId)) {
    return refuse(410, "TEAM_DELETED", { reason: "manual" });
  }
  const team = teams.find(service, teamId)?.record;
  return team && (team.privacy === "public" || roleIn(service, teamId, userId)) ? team : refuse(404, "TEAM_NOT_FOUND");
}

/** The path's team, for whoever ranks high enough in it. */
export function teamFor({ service, user, team }: Caller, atLeast: TeamRole): Team {
  if (!team) {
    return refuse(404, "TEAM_NOT_FOUND");
  }
  return hasMinTeamRole(roleIn(service, team.id, user.id), atLeast) ? team : refuse(403, "INSUFFICIENT_ROLE");
}
