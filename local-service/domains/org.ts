import { orgApi } from "@shared/api/org";
import { orgRoleSchema } from "@shared/company/organisation";
import { roleAmong } from "../access";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import {
  changeMembership,
  changePolicy,
  companyActivity,
  companyOf,
  demand,
  findOverride,
  membershipOf,
  membershipsOf,
  permissionOverrides,
  permissionsOf,
  policyOf,
} from "./org-records";
import { subtreeOf } from "./team-people";
import { showTeam } from "./teams";

const roleIn = ({ path }: Caller) => orgRoleSchema.safeParse(path.role).data ?? refuse(404, "NOT_FOUND");

export const orgRoutes = serve(orgApi, {
  getResolvedPermissions: (call) => ({ ...membershipOf(call), permissions: permissionsOf(call) }),
  listMemberships: (call) => ({ memberships: membershipsOf(call.service, companyOf(call)) }),
  updateMembership(call) {
    demand(call, "manageMembers");
    return changeMembership(call, call.path.userId, call.body);
  },

  getPolicy: policyOf,
  updatePolicy(call) {
    demand(call, "manageWorkspace");
    return changePolicy(call, call.body);
  },

  getPermissionOverrides(call) {
    const orgRole = roleIn(call);
    return findOverride(call.service, companyOf(call), orgRole)?.record ?? { orgRole, permissions: {} };
  },
  updatePermissionOverrides(call) {
    demand(call, "manageWorkspace");
    const orgRole = roleIn(call);
    const stored = findOverride(call.service, companyOf(call), orgRole);
    const { service, user, body } = call;
    return stored
      ? permissionOverrides.change(service, stored, body)
      : permissionOverrides.insert(service, { owner: user.id, team: companyOf(call).id }, { orgRole, ...body });
  },

  listAdminSubtree(call) {
    const { service, user } = call;
    const company = companyOf(call);
    const teams = [company, ...subtreeOf(service, company.id)].map((team) => {
      const callerRole = roleAmong(team.members, user.id);
      const memberCount = team.members.length;
      return { ...showTeam(service, team, user.id), callerRole, memberCount, adminOverride: callerRole === null };
    });
    return { teams };
  },

  listActivity(call) {
    const { items, nextCursor = null } = companyActivity.page({ ...call, query: { ...call.query, newestFirst: true } });
    return { items, nextCursor };
  },
});
