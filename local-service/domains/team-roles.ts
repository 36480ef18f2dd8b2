import type { teamsApi } from "@shared/api/teams";
import { refuse } from "../refusal";
import type { Caller, Handlers } from "../routes";
import { changeMember } from "./team-members";
import { teamFor } from "./team-people";
import { roles } from "./team-records";

const rolesOf = ({ service, team }: Caller) => roles.all(service).filter((row) => row.team === team?.id);

/** Returns the role in the request's path, if the user may change it. */
function roleFor(call: Caller & { path: { roleId: string } }) {
  teamFor(call, "admin");
  return roles.reach(call, undefined, call.path.roleId);
}

function checkName(call: Caller, name: string, roleId?: string): void {
  const others = rolesOf(call).filter(({ record }) => record.id !== roleId);
  if (others.some(({ record }) => record.name.toLowerCase() === name.toLowerCase())) {
    refuse(409, "DUPLICATE_ROLE_NAME");
  }
}

type RoleOperation = "listRoles" | "createRole" | "updateRole" | "deleteRole" | "setMemberRoles";

export const roleHandlers: Pick<Handlers<typeof teamsApi>, RoleOperation> = {
  listRoles: (call) => ({ roles: rolesOf(call).map(({ record }) => record) }),

  createRole(call) {
    const { service, user, body } = call;
    const team = teamFor(call, "admin");
    checkName(call, body.name);
    const draft = { position: rolesOf(call).length, ...body, isEveryone: false };
    return roles.insert(service, { owner: user.id, team: team.id }, draft);
  },

  updateRole(call) {
    const row = roleFor(call);
    checkName(call, call.body.name ?? "", row.record.id);
    return roles.change(call.service, row, call.body);
  },

  deleteRole(call) {
    const row = roleFor(call);
    if (row.record.isEveryone) {
      return refuse(409, "EVERYONE_ROLE_IMMUTABLE");
    }
    if (call.team?.members.some(({ customRoleIds }) => customRoleIds.includes(row.record.id))) {
      return refuse(409, "ROLE_IN_USE");
    }
    roles.remove(call.service, row);
    return { message: "Role deleted" };
  },

  setMemberRoles(call) {
    const team = teamFor(call, "admin");
    const { roleIds: customRoleIds } = call.body;
    if (!customRoleIds.every((id) => rolesOf(call).some(({ record }) => record.id === id && !record.isEveryone))) {
      return refuse(404, "ROLE_NOT_FOUND");
    }
    return changeMember(call.service, team, call.path.userId, { customRoleIds });
  },
};
