import { companyActivityListQuerySchema, companyActivityListResponseSchema } from "../company/activity";
import {
  orgMembershipListResponseSchema,
  orgMembershipSchema,
  orgPermissionOverrideSchema,
  orgPolicySchema,
  patchOrgMembershipRequestSchema,
  patchOrgPolicyRequestSchema,
  putOrgPermissionOverrideRequestSchema,
  resolvedOrgPermissionsResponseSchema,
} from "../company/organisation";
import { adminTeamSubtreeResponseSchema } from "../teams/teams";
import { domain, op } from "./operation";

/** A company is identified by the id of its root team. */
export const orgApi = domain("org", {
  getResolvedPermissions: op("GET /org/:rootTeamId/permissions/me", {
    answer: resolvedOrgPermissionsResponseSchema,
    shared: true,
  }),
  listMemberships: op("GET /org/:rootTeamId/memberships", { answer: orgMembershipListResponseSchema, shared: true }),
  updateMembership: op("PATCH /org/:rootTeamId/memberships/:userId", {
    body: patchOrgMembershipRequestSchema,
    checked: true,
    answer: orgMembershipSchema,
  }),
  getPolicy: op("GET /org/:rootTeamId/policy", { answer: orgPolicySchema, shared: true }),
  updatePolicy: op("PATCH /org/:rootTeamId/policy", {
    body: patchOrgPolicyRequestSchema,
    checked: true,
    answer: orgPolicySchema,
  }),
  getPermissionOverrides: op("GET /org/:rootTeamId/permission-overrides/:role", {
    answer: orgPermissionOverrideSchema,
  }),
  updatePermissionOverrides: op("PUT /org/:rootTeamId/permission-overrides/:role", {
    body: putOrgPermissionOverrideRequestSchema,
    checked: true,
    answer: orgPermissionOverrideSchema,
  }),
  listAdminSubtree: op("GET /org/:rootTeamId/admin/subtree", { answer: adminTeamSubtreeResponseSchema, shared: true }),
  listActivity: op("GET /org/:rootTeamId/activity", {
    query: companyActivityListQuerySchema.pick({ cursor: true, limit: true }),
    answer: companyActivityListResponseSchema,
  }),
});
