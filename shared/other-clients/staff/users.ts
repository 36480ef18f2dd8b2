/*
 * Describes with zod the requests and replies by which staff search for user accounts and look at
 * one of them. A search query is parsed into filters, sorting and an offset page, and a page of
 * short results answers it. The detail of one account extends the search result, so a field added
 * to the result becomes part of the detail as well. The summaries of sessions, devices,
 * memberships and reports are the parts from which that detail is put together.
 */
import { z } from "zod";
import { dateTime, email, id, text } from "../../common/fields";
import { offsetPageMetaSchema, offsetPageQuerySchema } from "../../common/paging";
import { nullableText, STAFF_USERS_PAGE_SIZE, staffBooleanQuerySchema, staffListSortDirectionSchema } from "./common";
import { staffRoleSchema } from "./console-access";

export const staffUserSearchSortSchema = z.enum(["createdAt", "username", "email"]);

/**
 * The constant tuple lets other code loop over the choices, while the schema and its type follow
 * from the same list.
 */
export const STAFF_USER_ACCOUNT_STATUS_FILTERS = ["all", "active", "suspended", "expired_suspension"] as const;
export const staffUserAccountStatusFilterSchema = z.enum(STAFF_USER_ACCOUNT_STATUS_FILTERS);

/**
 * A missing `accountStatus` becomes "all", but `sort` and `dir` stay undefined, so the code that
 * runs the search has to pick an order itself.
 */
export const staffUserSearchQuerySchema = z.object({
  q: text(0, 200).default(""),
  staffOnly: staffBooleanQuerySchema,
  accountStatus: staffUserAccountStatusFilterSchema.default("all"),
  hasOpenReports: staffBooleanQuerySchema,
  hasOpenTickets: staffBooleanQuerySchema,
  sort: staffUserSearchSortSchema.optional(),
  dir: staffListSortDirectionSchema.optional(),
  ...offsetPageQuerySchema(STAFF_USERS_PAGE_SIZE).shape,
});

export const staffUserSearchResultSchema = z.object({
  id,
  email,
  username: z.string(),
  displayName: nullableText,
  avatarUrl: nullableText,
  isStaff: z.boolean(),
  staffRole: staffRoleSchema.nullable(),
  suspendedAt: dateTime.nullable(),
  suspendedUntil: dateTime.nullable(),
  createdAt: dateTime,
});

export const staffUserSearchPageSchema = z.object({
  users: z.array(staffUserSearchResultSchema),
  ...offsetPageMetaSchema.shape,
});

export const staffSessionSummarySchema = z.object({
  id,
  deviceLabel: nullableText,
  createdAt: dateTime,
  expiresAt: dateTime,
  revokedAt: dateTime.nullable(),
});

export const staffPushDeviceSummarySchema = z.object({
  id,
  platform: z.string(),
  deviceName: nullableText,
  tokenPreview: z.string(),
  updatedAt: dateTime,
});

export const staffTeamMembershipSchema = z.object({
  teamId: id,
  teamName: z.string(),
  role: z.string(),
  joinedAt: dateTime,
});

export const staffOrgMembershipSchema = z.object({ rootTeamId: id, orgRole: z.string(), joinedAt: dateTime });

export const staffMfaWebauthnCredentialSchema = z.object({
  id,
  name: z.string(),
  createdAt: dateTime,
  lastUsedAt: dateTime.nullable(),
});

/**
 * Unlike a WebAuthn credential, a trusted device must have a date of last use: null is refused
 * here.
 */
export const staffMfaTrustedDeviceSchema = z.object({
  id,
  label: z.string(),
  createdAt: dateTime,
  lastUsedAt: dateTime,
  expiresAt: dateTime,
  revokedAt: dateTime.nullable(),
});

/**
 * The two lists and the count of used codes may be missing from a reply, which then parses with
 * empty lists and 0. A list can therefore be empty while its count is 3, so its length cannot
 * stand in for the count.
 */
export const staffMfaSummarySchema = z.object({
  totpEnabled: z.boolean(),
  totpEnrolledAt: dateTime.nullish(),
  webauthnCredentialCount: z.int(),
  webauthnCredentials: z.array(staffMfaWebauthnCredentialSchema).default([]),
  recoveryCodeCount: z.int(),
  recoveryCodesUsedCount: z.int().default(0),
  trustedDeviceCount: z.int(),
  trustedDevices: z.array(staffMfaTrustedDeviceSchema).default([]),
});

export const staffTrustSafetySummarySchema = z.object({
  reportsSubmittedCount: z.int(),
  reportsAsSubjectCount: z.int(),
  openReportsAsSubjectCount: z.int(),
  blocksCreatedCount: z.int(),
  blocksReceivedCount: z.int(),
});

/**
 * The lists in the detail have no defaults, so an account without sessions must send an empty
 * list.
 */
export const staffUserDetailSchema = staffUserSearchResultSchema.extend({
  bio: nullableText,
  emailVerifiedAt: dateTime.nullable(),
  suspendedReason: nullableText,
  hasPassword: z.boolean(),
  oauthProviders: z.array(z.string()),
  updatedAt: dateTime,
  mfa: staffMfaSummarySchema,
  sessions: z.array(staffSessionSummarySchema),
  pushDevices: z.array(staffPushDeviceSummarySchema),
  teamMemberships: z.array(staffTeamMembershipSchema),
  orgMemberships: z.array(staffOrgMembershipSchema),
  trustSafety: staffTrustSafetySummarySchema,
});
