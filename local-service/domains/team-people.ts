import { hasMinTeamRole, type TeamRole } from "@shared/teams/roles";
import { type Member, roleAmong } from "../access";
import { refuse } from "../refusal";
import type { Caller } from "../routes";
import type { Service } from "../state";
import type { ServiceEvent } from "../stream";
import { freeLostSeats } from "./call-seats";
import { holdersOf } from "./org-records";
import { deletedTeams, type StoredMember, type Team, teams } from "./team-records";

/** Returns the team and all teams above it, up to the root. */
export function chainOf(service: Service, teamId: string): Team[] {
  const team = teams.find(service, teamId)?.record;
  return team ? [team, ...(team.parentTeamId ? chainOf(service, team.parentTeamId) : [])] : [];
}

/** Returns all teams below this one, each after its parent. */
export function subtreeOf(service: Service, teamId: string): Team[] {
  const children = teams.all(service).filter(({ record }) => record.parentTeamId === teamId);
  return children.flatMap(({ record }) => [record, ...subtreeOf(service, record.id)]);
}

/**
 * Returns everybody with a role in the team: its members, the owners of teams above it as owners, and the company's
 * admins as admins.
 */
export function peopleOf(service: Service, teamId: string): readonly Member[] {
  const chain = chainOf(service, teamId);
  const [team, ...above] = chain;
  const members = team?.members ?? [];
  const admins = holdersOf(service, chain.at(-1), "manageWorkspace")
    .filter((userId) => !hasMinTeamRole(roleAmong(members, userId), "admin"))
    .map((userId): Member => ({ userId, role: "admin" }));
  const owners = above.flatMap((parent) => parent.members.filter(({ role }) => role === "owner"));
  const raised = new Map([...admins, ...owners].map((person) => [person.userId, person]));
  return raised.size === 0 ? members : [...raised.values(), ...members.filter(({ userId }) => !raised.has(userId))];
}

export const roleIn = (service: Service, teamId: string, userId: string): TeamRole | null =>
  roleAmong(service.membersOf(teamId), userId);

export function tell(service: Service, people: readonly { userId: string }[], event: ServiceEvent): void {
  for (const userId of new Set(people.map((person) => person.userId))) {
    service.streams.send(userId, event);
  }
}

/** Stores the team's members. Users who were added or removed are told to reload their list of teams. */
export function setMembers(service: Service, team: Team, members: readonly StoredMember[]): void {
  teams.changeById(service, team.id, { members });
  freeLostSeats(service);
  tell(service, [...team.members, ...members], { type: "team.members.changed", teamId: team.id });
  tell(service, [...except(members, team.members), ...except(team.members, members)], { type: "teams.changed" });
}

function except(people: readonly StoredMember[], others: readonly StoredMember[]): StoredMember[] {
  const otherIds = new Set(others.map(({ userId }) => userId));
  return people.filter(({ userId }) => !otherIds.has(userId));
}

/** Returns the team if the user may look at it. Everybody may look at a public team. */
export function teamOnView(service: Service, teamId: string, userId: string): Team {
  if (deletedTeams.find(service, teamId)) {
    return refuse(410, "TEAM_DELETED", { reason: "manual" });
  }
  const team = teams.find(service, teamId)?.record;
  return team && (team.privacy === "public" || roleIn(service, teamId, userId)) ? team : refuse(404, "TEAM_NOT_FOUND");
}

/** Members with these rights in the company can send some requests that otherwise need this role in the team. */
const LENT_ROLES = { createDepartments: "admin", manageMembers: "admin", inviteMembers: "manager" } as const;

export type CompanyRight = keyof typeof LENT_ROLES;

export function actingRole({ service, user }: Caller, team: Team, right?: CompanyRight): TeamRole | null {
  const own = roleIn(service, team.id, user.id);
  const isLent = right && !hasMinTeamRole(own, LENT_ROLES[right]) && holdersOf(service, team, right).includes(user.id);
  return isLent ? LENT_ROLES[right] : own;
}

/** Returns the team in the request's path, if the user's role there is high enough. */
export function teamFor(call: Caller, atLeast: TeamRole, right?: CompanyRight): Team {
  const team = call.team ?? refuse(404, "TEAM_NOT_FOUND");
  return hasMinTeamRole(actingRole(call, team, right), atLeast) ? team : refuse(403, "INSUFFICIENT_ROLE");
}
