import { joinTeamApi, teamsApi } from "@shared/api/teams";
import { hasMinTeamRole } from "@shared/teams/roles";
import type { Team as TeamAnswer } from "@shared/teams/teams";
import { isDepartment } from "@shared/teams/workspace";
import { roleAmong } from "../access";
import { refuse } from "../refusal";
import { type Caller, type Handlers, serve } from "../routes";
import type { Service } from "../state";
import { freeLostSeats } from "./call-seats";
import { messageHandlers } from "./channel-messages";
import { holdersOf, recordActivity } from "./org-records";
import { admissionHandlers, askToJoin } from "./team-admission";
import { callHandlers } from "./team-calls";
import { channelHandlers, listChannels } from "./team-channels";
import { foundTeam } from "./team-founding";
import { admit, findJoinRequest, memberHandlers, newMember } from "./team-members";
import { announceDeletion, announceJoinRequest } from "./team-notices";
import { actingRole, type CompanyRight, chainOf, subtreeOf, teamFor, tell } from "./team-people";
import { presenceHandlers } from "./team-presence";
import { deletedTeams, type Team, teams } from "./team-records";
import { roleHandlers } from "./team-roles";

/** How many levels of teams there can be above a team. */
const MAX_HIERARCHY_DEPTH = 2;

export function showTeam(service: Service, team: Team, userId: string): TeamAnswer {
  const latest = listChannels(service, team.id, userId)
    .flatMap(({ id: channelId, name: channelName, lastMessage }) =>
      lastMessage ? [{ ...lastMessage, channelId, channelName }] : [],
    )
    .sort((one, other) => Date.parse(other.createdAt) - Date.parse(one.createdAt))[0];
  return {
    ...team,
    memberCount: team.members.length,
    callerRole: roleAmong(team.members, userId),
    rootTeamId: chainOf(service, team.id).at(-1)?.id,
    maxHierarchyDepth: MAX_HIERARCHY_DEPTH,
    lastActivityAt: latest?.createdAt ?? team.updatedAt,
    lastMessage: latest ?? null,
  };
}

/** Deletes a team and all teams below it. */
export function deleteTeam(service: Service, team: Team, byUserId: string): void {
  for (const { id, members } of [team, ...subtreeOf(service, team.id)]) {
    const row = teams.find(service, id);
    if (row) {
      teams.remove(service, row);
      deletedTeams.insert(service, { owner: byUserId, team: null }, { id });
      announceDeletion(service, row.record, byUserId);
      tell(service, members, { type: "team.deleted", teamId: id });
    }
  }
  freeLostSeats(service);
}

/** Deletes a department. Its teams are moved to the root team. */
function deleteDepartment(call: Caller, department: Team): void {
  const { service, user } = call;
  const root = chainOf(service, department.id).at(-1) ?? department;
  teamFor(call, holdersOf(service, root, "manageWorkspace").includes(user.id) ? "admin" : "owner");
  for (const { id } of subtreeOf(service, department.id).filter(({ parentTeamId }) => parentTeamId === department.id)) {
    teams.changeById(service, id, { parentTeamId: root.id });
  }
  deleteTeam(service, department, user.id);
}

function checkSlug(service: Service, slug: string | undefined): void {
  if (slug && teams.all(service).some(({ record }) => record.slug === slug)) {
    refuse(409, "SLUG_ALREADY_EXISTS");
  }
}

/** Throws if the user may not put a team below this parent. Only the parent's owner and admins may. */
function checkParent(
  call: Caller,
  parentTeamId: string | null | undefined,
  { movedId, right }: { movedId?: string; right?: CompanyRight | undefined },
): void {
  if (!parentTeamId) {
    return;
  }
  const chain = chainOf(call.service, parentTeamId);
  const role = (chain[0] && actingRole(call, chain[0], right)) ?? refuse(404, "TEAM_NOT_FOUND");
  if (!hasMinTeamRole(role, "admin")) {
    refuse(403, "INSUFFICIENT_ROLE");
  }
  if (chain.length > MAX_HIERARCHY_DEPTH || chain.some(({ id }) => id === movedId)) {
    refuse(409, "MAX_DEPTH_EXCEEDED");
  }
}

type CoreOperation = "list" | "discover" | "get" | "create" | "update" | "delete" | "listSubtree";

const coreHandlers: Pick<Handlers<typeof teamsApi>, CoreOperation> = {
  list({ service, user, query }) {
    const own = teams
      .all(service)
      .map(({ record }) => record)
      .filter(({ members }) => roleAmong(members, user.id))
      .filter(({ lifeContext }) => !query.lifeContext || lifeContext === query.lifeContext)
      .filter(({ parentTeamId }) => !query.parentTeamId || parentTeamId === query.parentTeamId);
    return { teams: own.map((team) => showTeam(service, team, user.id)) };
  },

  discover({ service, user, query: { lifeContext, limit = 20, offset = 0 } }) {
    const found = teams
      .all(service)
      .map(({ record }) => record)
      .filter((team) => team.privacy === "public" && team.lifeContext === lifeContext)
      .filter(({ members }) => !roleAmong(members, user.id));
    const page = found.slice(offset, offset + limit).map((team) => ({
      ...team,
      memberCount: team.members.length,
      viewerJoinRequest: findJoinRequest(service, team, user.id) ? ("pending" as const) : null,
    }));
    return { teams: page, total: found.length };
  },

  get: (call) => showTeam(call.service, call.team ?? refuse(404, "TEAM_NOT_FOUND"), call.user.id),

  create(call) {
    const { service, user, body } = call;
    const { initialMemberIds = [], ...draft } = body;
    checkSlug(service, draft.slug);
    checkParent(call, draft.parentTeamId, { right: draft.kind === "department" ? "createDepartments" : undefined });
    const others = initialMemberIds.map((userId) => newMember(userId, "member"));
    const { team, defaultChannel } = foundTeam(service, user.id, draft, others);
    const noun = isDepartment(team) ? "department" : "team";
    if (team.parentTeamId) {
      const item = { actorUserId: user.id, kind: `${noun}_created`, deed: `created the ${noun} ${team.name}` } as const;
      recordActivity(service, chainOf(service, team.id).at(-1), item);
    }
    return { ...showTeam(service, team, user.id), defaultChannel };
  },

  update(call) {
    const { service, user, body } = call;
    const { id } = teamFor(call, "admin");
    checkParent(call, body.parentTeamId, { movedId: id });
    return showTeam(service, teams.changeById(service, id, body), user.id);
  },

  delete(call) {
    if (call.team?.parentTeamId && isDepartment(call.team)) {
      deleteDepartment(call, call.team);
    } else {
      deleteTeam(call.service, teamFor(call, "owner"), call.user.id);
    }
    return { message: "Team deleted" };
  },

  listSubtree(call) {
    const { service, user } = call;
    const team = teamFor(call, "member");
    return { teams: subtreeOf(service, team.id).map((below) => showTeam(service, below, user.id)) };
  },
};

export const teamRoutes = [
  ...serve(teamsApi, {
    ...coreHandlers,
    ...memberHandlers,
    ...admissionHandlers,
    ...channelHandlers,
    ...messageHandlers,
    ...roleHandlers,
    ...presenceHandlers,
    ...callHandlers,
  }),

  ...serve(joinTeamApi, {
    join({ service, user, id, body }) {
      const team = teams.find(service, id)?.record;
      if (team && roleAmong(team.members, user.id)) {
        return refuse(409, "TEAM_ALREADY_MEMBER");
      }
      if (team?.privacy !== "public") {
        return team?.privacy === "private" ? refuse(403, "FORBIDDEN") : refuse(404, "TEAM_NOT_FOUND");
      }
      if (team.joinPolicy === "open") {
        admit(service, team, newMember(user.id, "member"));
        return showTeam(service, teams.find(service, id)?.record ?? team, user.id);
      }
      if (findJoinRequest(service, team, user.id)) {
        return refuse(409, "TEAM_JOIN_REQUEST_EXISTS");
      }
      const request = askToJoin(service, user, id, body.message);
      announceJoinRequest(service, team, request);
      return { status: "requested" as const, request };
    },
  }),
];
