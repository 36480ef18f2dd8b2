import { companyActivityItemSchema } from "@shared/company/activity";
import {
  DEFAULT_ORG_PERMISSION_SETS,
  type OrgMembership,
  type OrgPermissionSet,
  type OrgRole,
  orgMembershipSchema,
  orgPermissionOverrideSchema,
  orgPolicySchema,
} from "@shared/company/organisation";
import type { TeamRole } from "@shared/teams/roles";
import { roleAmong } from "../access";
import { accounts } from "../accounts";
import { Records } from "../records";
import { refuse } from "../refusal";
import type { Caller } from "../routes";
import type { Team } from "./team-records";

const ofCompany = { id: orgMembershipSchema.shape.id };

const memberships = new Records("org-memberships", orgMembershipSchema, { missing: "ORG_MEMBERSHIP_NOT_FOUND" });
const policies = new Records("org-policies", orgPolicySchema.extend(ofCompany), { missing: "NOT_FOUND" });
export const permissionOverrides = new Records(
  "org-permission-overrides",
  orgPermissionOverrideSchema.extend(ofCompany),
  { missing: "NOT_FOUND" },
);
export const companyActivity = new Records("company-activity", companyActivityItemSchema, { missing: "NOT_FOUND" });

/** What somebody is in the company until it is said otherwise follows from the role in its root team. */
const FIRST_ROLES: Readonly<Record<TeamRole, OrgRole>> = {
  owner: "org_admin",
  admin: "org_admin",
  manager: "org_manager",
  member: "org_member",
  guest: "org_guest",
};

export const companyOf = ({ team }: Caller): Team => team ?? refuse(404, "TEAM_NOT_FOUND");

export function membershipOf(call: Caller, userId = call.user.id): OrgMembership {
  const { service } = call;
  const { id: rootTeamId, members } = companyOf(call);
  const role = roleAmong(members, userId) ?? refuse(404, "ORG_MEMBERSHIP_NOT_FOUND");
  const stored = memberships.all(service).find(({ owner, team }) => owner === userId && team === rootTeamId);
  const membership =
    stored?.record ??
    memberships.insert(service, { owner: userId, team: rootTeamId }, { rootTeamId, orgRole: FIRST_ROLES[role] });
  const user = accounts.find(service, userId)?.record;
  return user ? { ...membership, user } : membership;
}

export function changeMembership(call: Caller, userId: string, changes: object): OrgMembership {
  memberships.changeById(call.service, membershipOf(call, userId).id, changes);
  return membershipOf(call, userId);
}

export function policyOf(call: Caller) {
  const { service, user } = call;
  const { id: rootTeamId } = companyOf(call);
  const stored = policies.all(service).find(({ team }) => team === rootTeamId);
  return (
    stored?.record ??
    policies.insert(
      service,
      { owner: user.id, team: rootTeamId },
      {
        rootTeamId,
        whoCanCreatePrivateSpaces: "managers_and_admins",
        whoCanCreateHiddenSpaces: "org_admins",
        defaultNewTeamPrivacy: "private",
        whoCanCreateDepartments: "org_admins",
        whoCanPublishStandardTemplates: "managers_and_admins",
        newProjectsRequireStandardTemplate: false,
      },
    )
  );
}

export const changePolicy = (call: Caller, changes: object) =>
  policies.changeById(call.service, policyOf(call).id, changes);

export const findOverride = (call: Caller, role: OrgRole) =>
  permissionOverrides
    .all(call.service)
    .find(({ team, record }) => team === companyOf(call).id && record.orgRole === role);

export function permissionsOf(call: Caller): OrgPermissionSet {
  const { orgRole } = membershipOf(call);
  return { ...DEFAULT_ORG_PERMISSION_SETS[orgRole], ...findOverride(call, orgRole)?.record.permissions };
}

export function demand(call: Caller, permission: keyof OrgPermissionSet): void {
  if (!permissionsOf(call)[permission]) {
    refuse(403, "ORG_PERMISSION_DENIED");
  }
}
