import { hasMinTeamRole, type TeamRole } from "@shared/teams/roles";
import { type Member, roleAmong } from "../access";
import { refuse } from "../refusal";
import type { Caller } from "../routes";
import type { Service } from "../state";
import type { ServiceEvent } from "../stream";
import { type StoredMember, type Team, teams } from "./team-records";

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
export function peopleOf(service: Service, teamId: string): Member[] {
  const [team, ...above] = chainOf(service, teamId);
  const owners = above.flatMap(({ members }) => members.filter(({ role }) => role === "owner"));
  return [...owners, ...(team?.members ?? [])].filter(
    ({ userId }, index, people) => people.findIndex((other) => other.userId === userId) === index,
  );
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
  const isIn = (people: readonly StoredMember[]) => (one: StoredMember) =>
    people.some(({ userId }) => userId === one.userId);
  teams.changeById(service, team.id, { members });
  tell(service, [...team.members, ...members], { type: "team.members.changed", teamId: team.id });
  const comersAndGoers = [
    ...members.filter((one) => !isIn(team.members)(one)),
    ...team.members.filter((one) => !isIn(members)(one)),
  ];
  tell(service, comersAndGoers, { type: "teams.changed" });
}

/** The path's team, for whoever ranks high enough in it. */
export function teamFor({ service, user, team }: Caller, atLeast: TeamRole): Team {
  if (!team) {
    return refuse(404, "TEAM_NOT_FOUND");
  }
  return hasMinTeamRole(roleIn(service, team.id, user.id), atLeast) ? team : refuse(403, "INSUFFICIENT_ROLE");
}
