import { type CompanyActivityItem, companyActivityItemSchema } from "@shared/company/activity";
import {
  audienceIncludes,
  DEFAULT_ORG_PERMISSION_SETS,
  type OrgMembership,
  type OrgPermissionSet,
  type OrgRole,
  orgMembershipSchema,
  orgPermissionOverrideSchema,
  orgPolicySchema,
  orgRoleSchema,
} from "@shared/company/organisation";
import type { TeamRole } from "@shared/teams/roles";
import { isCompanyWorkspace } from "@shared/teams/workspace";
import { roleAmong } from "../access";
import { accounts } from "../accounts";
import { Records } from "../records";
import { refuse } from "../refusal";
import type { Caller } from "../routes";
import type { Service } from "../state";
import type { StoredMember, Team } from "./team-records";

const ofCompany = { id: orgMembershipSchema.shape.id };

const memberships = new Records("org-memberships", orgMembershipSchema, { missing: "ORG_MEMBERSHIP_NOT_FOUND" });
const policies = new Records("org-policies", orgPolicySchema.extend(ofCompany), { missing: "NOT_FOUND" });
export const permissionOverrides = new Records(
  "org-permission-overrides",
  orgPermissionOverrideSchema.extend(ofCompany),
  { missing: "NOT_FOUND" },
);
export const companyActivity = new Records("company-activity", companyActivityItemSchema, {
  missing: "NOT_FOUND",
  isGranted: () => false,
});

/** The role that members have in the company until it is changed. It depends on their role in the root team. */
const FIRST_ROLES: Readonly<Record<TeamRole, OrgRole>> = {
  owner: "org_admin",
  admin: "org_admin",
  manager: "org_manager",
  member: "org_member",
  guest: "org_guest",
};

export const companyOf = ({ team }: Caller): Team => team ?? refuse(404, "TEAM_NOT_FOUND");

/** The stored memberships by user id. Only those that were changed are stored. */
const storedMemberships = (service: Service, company: Team) =>
  new Map(
    memberships
      .all(service)
      .filter(({ team }) => team === company.id)
      .map((row) => [row.owner, row]),
  );

const orgRoleOf = ({ role }: StoredMember, stored: OrgMembership | undefined): OrgRole =>
  stored && role !== "owner" ? stored.orgRole : FIRST_ROLES[role];

export function membershipsOf(service: Service, company: Team, members = company.members): OrgMembership[] {
  const rows = storedMemberships(service, company);
  return members.map((member) => {
    const { id, userId, joinedAt } = member;
    const stored = rows.get(userId)?.record;
    const user = accounts.find(service, userId)?.record;
    const first = { id, userId, departmentIds: [], managerUserId: null, createdAt: joinedAt, updatedAt: joinedAt };
    return { ...first, ...stored, rootTeamId: company.id, orgRole: orgRoleOf(member, stored), ...(user && { user }) };
  });
}

export function membershipOf(call: Caller, userId = call.user.id): OrgMembership {
  const company = companyOf(call);
  const members = company.members.filter((member) => member.userId === userId);
  return membershipsOf(call.service, company, members)[0] ?? refuse(404, "ORG_MEMBERSHIP_NOT_FOUND");
}

export function changeMembership(
  call: Caller,
  userId: string,
  changes: { orgRole?: OrgRole | undefined },
): OrgMembership {
  const company = companyOf(call);
  const { user, ...membership } = membershipOf(call, userId);
  if (roleAmong(company.members, userId) === "owner" && (changes.orgRole ?? "org_admin") !== "org_admin") {
    refuse(403, "ORG_PERMISSION_DENIED");
  }
  const updatedAt = new Date().toISOString();
  // Replaces the stored membership, because the id is the same.
  memberships.insert(call.service, { owner: userId, team: company.id }, { ...membership, ...changes, updatedAt });
  return membershipOf(call, userId);
}

export function forgetMembership(service: Service, company: Team, userId: string): void {
  const row = storedMemberships(service, company).get(userId);
  if (row) {
    memberships.remove(service, row);
  }
}

const FIRST_POLICY = {
  whoCanCreatePrivateSpaces: "managers_and_admins",
  whoCanCreateHiddenSpaces: "org_admins",
  defaultNewTeamPrivacy: "private",
  whoCanCreateDepartments: "org_admins",
  whoCanPublishStandardTemplates: "managers_and_admins",
  newProjectsRequireStandardTemplate: false,
} as const;

const findPolicy = (service: Service, company: Team) =>
  policies.all(service).find(({ team }) => team === company.id)?.record;

export function policyOf(call: Caller) {
  const { service, user } = call;
  const company = companyOf(call);
  return (
    findPolicy(service, company) ??
    policies.insert(service, { owner: user.id, team: company.id }, { rootTeamId: company.id, ...FIRST_POLICY })
  );
}

export const changePolicy = (call: Caller, changes: object) =>
  policies.changeById(call.service, policyOf(call).id, changes);

export const findOverride = (service: Service, company: Team, role: OrgRole) =>
  permissionOverrides.all(service).find(({ team, record }) => team === company.id && record.orgRole === role);

function permissionsOfRole(service: Service, company: Team, role: OrgRole): OrgPermissionSet {
  const policy = findPolicy(service, company) ?? FIRST_POLICY;
  return {
    ...DEFAULT_ORG_PERMISSION_SETS[role],
    createDepartments: audienceIncludes(policy.whoCanCreateDepartments, role),
    manageStandardTemplates: audienceIncludes(policy.whoCanPublishStandardTemplates, role),
    ...findOverride(service, company, role)?.record.permissions,
  };
}

export const permissionsOf = (call: Caller): OrgPermissionSet =>
  permissionsOfRole(call.service, companyOf(call), membershipOf(call).orgRole);

/** Returns the ids of the users who have a permission. If the team isn't a company, there are none. */
export function holdersOf(service: Service, team: Team | undefined, permission: keyof OrgPermissionSet): string[] {
  if (!team || !isCompanyWorkspace(team)) {
    return [];
  }
  const roles = orgRoleSchema.options.filter((role) => permissionsOfRole(service, team, role)[permission]);
  const rows = storedMemberships(service, team);
  return team.members
    .filter((member) => roles.includes(orgRoleOf(member, rows.get(member.userId)?.record)))
    .map(({ userId }) => userId);
}

export function demand(call: Caller, permission: keyof OrgPermissionSet): void {
  if (!permissionsOf(call)[permission]) {
    refuse(403, "ORG_PERMISSION_DENIED");
  }
}

/** Adds an entry to the company's activity. `deed` is the text after the user's name. Other teams have no activity. */
export function recordActivity(
  service: Service,
  root: Team | undefined,
  { actorUserId, kind, deed }: Pick<CompanyActivityItem, "actorUserId" | "kind"> & { deed: string },
): void {
  const actor = accounts.find(service, actorUserId)?.record;
  if (root && actor && isCompanyWorkspace(root)) {
    const summary = `${actor.displayName ?? actor.username} ${deed}`;
    const item = { rootTeamId: root.id, actorUserId, kind, summary, occurredAt: new Date().toISOString() };
    companyActivity.insert(service, { owner: actorUserId, team: root.id }, item);
  }
}
