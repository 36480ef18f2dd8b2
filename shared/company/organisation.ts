/*
 * Describes roles, permissions, policies and memberships of an organisation as schemas, and
 * derives the types from them. Fields that several schemas need are kept in plain objects or built
 * by one function, and then spread into the full record and the request that changes it. A field
 * added to such a shared object therefore becomes part of both.
 */
import { z } from "zod";
import { dateTime, id, webAddress } from "../common/fields";
import { teamPrivacySchema } from "../teams/teams";

/**
 * Mentions of a role in automation texts contain these values, as in @{role:org_admin}. After a
 * renaming, the token with the old value is no longer recognised.
 */
export const orgRoleSchema = z.enum(["org_admin", "org_manager", "org_member", "org_guest"]);
export type OrgRole = z.infer<typeof orgRoleSchema>;

/**
 * The one list of permission names. It is filled with a schema to get the validator and with true
 * or false to get a complete set, so a new name reaches the validator, the defaults and the
 * overrides together.
 */
const perPermission = <Value>(value: Value) => ({
  manageWorkspace: value,
  manageMembers: value,
  createDepartments: value,
  createTeams: value,
  createPrivateSpaces: value,
  manageAllProjects: value,
  viewAllReports: value,
  manageStandardTemplates: value,
  manageAutomations: value,
  manageApprovalFlows: value,
  approveRequests: value,
  manageRetention: value,
  inviteMembers: value,
  inviteGuests: value,
});

export const orgPermissionSetSchema = z.object(perPermission(z.boolean()));
export type OrgPermissionSet = z.infer<typeof orgPermissionSetSchema>;

/**
 * Builds a new object on each call, so the roles below don't share one set that a change could
 * affect for all of them.
 */
export const noPermissions = (): OrgPermissionSet => perPermission(false);
export const allPermissions = (): OrgPermissionSet => perPermission(true);

/**
 * Only administrators start with permissions. The record type demands an entry for each role, so a
 * new role doesn't compile until its defaults are given.
 */
export const DEFAULT_ORG_PERMISSION_SETS: Readonly<Record<OrgRole, OrgPermissionSet>> = {
  org_admin: allPermissions(),
  org_manager: noPermissions(),
  org_member: noPermissions(),
  org_guest: noPermissions(),
};

/** The permissions of the signed-in user. */
export const resolvedOrgPermissionsResponseSchema = z.object({
  rootTeamId: id,
  orgRole: orgRoleSchema,
  permissions: orgPermissionSetSchema,
});
export type ResolvedOrgPermissions = z.infer<typeof resolvedOrgPermissionsResponseSchema>;

/**
 * A permission may be left out, which differs from sending false. Names outside the permission set
 * are refused.
 */
export const putOrgPermissionOverrideRequestSchema = z.object({
  permissions: z.partialRecord(orgPermissionSetSchema.keyof(), z.boolean()),
});
export const orgPermissionOverrideSchema = z.object({
  orgRole: orgRoleSchema,
  ...putOrgPermissionOverrideRequestSchema.shape,
});

export const orgPolicyAudienceSchema = z.enum(["org_admins", "managers_and_admins", "everyone"]);

/**
 * Administrators belong to every audience. Without a role, only "everyone" matches: for
 * "managers_and_admins", a manager gives true, while a member or null gives false.
 */
export const audienceIncludes = (audience: z.infer<typeof orgPolicyAudienceSchema>, role: OrgRole | null): boolean =>
  audience === "everyone" || role === "org_admin" || (audience === "managers_and_admins" && role === "org_manager");

const policyFields = {
  whoCanCreatePrivateSpaces: orgPolicyAudienceSchema,
  whoCanCreateHiddenSpaces: orgPolicyAudienceSchema,
  defaultNewTeamPrivacy: teamPrivacySchema,
  whoCanCreateDepartments: orgPolicyAudienceSchema,
  whoCanPublishStandardTemplates: orgPolicyAudienceSchema,
  newProjectsRequireStandardTemplate: z.boolean(),
};

export const orgPolicySchema = z.object({ rootTeamId: id, ...policyFields, createdAt: dateTime, updatedAt: dateTime });
export type OrgPolicy = z.infer<typeof orgPolicySchema>;

/**
 * Has no team id or timestamps, so these are stripped from a request rather than changed.
 */
export const patchOrgPolicyRequestSchema = z.object(policyFields).partial();

/**
 * The part of a membership that a request may change. The ids of the user and the team stay
 * outside, so a patch can't move a membership.
 */
const membershipFields = {
  orgRole: orgRoleSchema,
  departmentIds: z.array(id),
  managerUserId: id.nullable(),
};

export const orgMembershipSchema = z.object({
  id,
  rootTeamId: id,
  userId: id,
  ...membershipFields,
  createdAt: dateTime,
  updatedAt: dateTime,
  user: z.object({ id, username: z.string(), avatarUrl: webAddress.nullable() }).optional(),
});
export type OrgMembership = z.infer<typeof orgMembershipSchema>;

export const orgMembershipListResponseSchema = z.object({ memberships: z.array(orgMembershipSchema) });

/** Null removes the manager. */
export const patchOrgMembershipRequestSchema = z.object(membershipFields).partial();
