/*
 * Defines the staff roles, their permissions and the data for managing them. One table gives the
 * lowest role for each permission, and the key list, the key schema, the map schema and the
 * default matrix are all derived from it. The defaults are computed while the module loads, so the
 * table, the schemas and `permissionMap` must be declared before them. The later schemas combine
 * these maps into settings, overrides per user, the signed-in staff member and the roster.
 */
import { z } from "zod";
import { dateTime, email, id, text } from "../../common/fields";
import { keysOf } from "../../common/keys";
import { offsetPageMetaSchema, offsetPageQuerySchema } from "../../common/paging";
import { nullableText } from "./common";

/** Each role has all permissions of the roles before it. */
export const STAFF_ROLES = ["support", "moderator", "master_admin"] as const;
/**
 * The order of the roles carries meaning: `defaultAccess` compares their positions, so moving a
 * role changes who gets which permission.
 */
export const staffRoleSchema = z.enum(STAFF_ROLES);
export type StaffRole = z.infer<typeof staffRoleSchema>;

/** The lowest role that has each permission by default. */
const FIRST_ROLE = {
  "nav.home": "support",
  "nav.users": "support",
  "nav.teams": "support",
  "nav.reports": "support",
  "nav.support_tickets": "support",
  "nav.audit": "support",
  "nav.security": "support",
  "nav.platform_status": "master_admin",
  "nav.database": "master_admin",
  "nav.settings": "master_admin",
  "security.write": "moderator",
  "reports.claim": "support",
  "reports.moderate": "moderator",
  "support.reply": "support",
  "support.moderate": "moderator",
  "users.suspend": "moderator",
  "users.reset_mfa": "moderator",
  "users.impersonate": "moderator",
  "users.revoke_sessions": "moderator",
  "users.manage_account": "moderator",
  "users.grant_staff": "master_admin",
  "users.delete": "master_admin",
  "audit.export": "master_admin",
  "platform.manage": "master_admin",
  "settings.retention": "master_admin",
  "settings.roster": "master_admin",
  "settings.releases": "master_admin",
  "settings.website": "master_admin",
  "settings.permissions": "master_admin",
} as const satisfies Record<string, StaffRole>;

/**
 * Follows the order of the table, and the maps built from this list have the same order.
 */
export const STAFF_CONSOLE_PERMISSION_KEYS = keysOf(FIRST_ROLE);
export const staffConsolePermissionKeySchema = z.enum(STAFF_CONSOLE_PERMISSION_KEYS);
export type StaffConsolePermissionKey = z.infer<typeof staffConsolePermissionKeySchema>;

/** All permissions are required. Unknown ones are removed. */
export const staffConsolePermissionMapSchema = z
  .record(z.string(), z.unknown())
  .transform((map) => Object.fromEntries(Object.entries(map).filter(([key]) => Object.hasOwn(FIRST_ROLE, key))))
  .pipe(z.record(staffConsolePermissionKeySchema, z.boolean()));
export type StaffConsolePermissionMap = z.infer<typeof staffConsolePermissionMapSchema>;

/**
 * `Object.fromEntries` loses the exact key types. Parsing brings them back and throws if a
 * permission is missing, so callers get a complete map.
 */
const permissionMap = (isAllowed: (key: StaffConsolePermissionKey) => boolean): StaffConsolePermissionMap =>
  staffConsolePermissionMapSchema.parse(
    Object.fromEntries(STAFF_CONSOLE_PERMISSION_KEYS.map((key) => [key, isAllowed(key)])),
  );

export const allPermissionsEnabled = (): StaffConsolePermissionMap => permissionMap(() => true);
/**
 * A permission that isn't mentioned counts as denied: with only "users.delete" set to true, the
 * other 28 come out false.
 */
export const buildRoleAccess = (partial: Partial<StaffConsolePermissionMap>): StaffConsolePermissionMap =>
  permissionMap((key) => partial[key] ?? false);

/**
 * A role gets a permission if its position is at or after that of the permission's first role.
 * "users.suspend" starts at moderator, position 1: support (0) doesn't get it, moderator (1) and
 * master_admin (2) do.
 */
const defaultAccess = (role: StaffRole) =>
  permissionMap((key) => STAFF_ROLES.indexOf(FIRST_ROLE[key]) <= STAFF_ROLES.indexOf(role));

/**
 * The roles are written out here and in the defaults below, so a new role has to be added in both
 * places as well as in `STAFF_ROLES`.
 */
export const staffConsoleRoleAccessMatrixSchema = z.object({
  support: staffConsolePermissionMapSchema,
  moderator: staffConsolePermissionMapSchema,
  master_admin: staffConsolePermissionMapSchema,
});
export const STAFF_CONSOLE_DEFAULT_ROLE_ACCESS: z.infer<typeof staffConsoleRoleAccessMatrixSchema> = {
  support: defaultAccess("support"),
  moderator: defaultAccess("moderator"),
  master_admin: defaultAccess("master_admin"),
};

/**
 * An absent key means no override, while false is an override that denies. Unlike in the full map,
 * an unknown key is an error. A missing object becomes an empty one.
 */
export const staffConsoleAccessOverridesSchema = z
  .partialRecord(staffConsolePermissionKeySchema, z.boolean())
  .default({});

export const staffConsoleAccessCatalogItemSchema = z.object({
  key: staffConsolePermissionKeySchema,
  label: z.string(),
  description: z.string(),
});

export const staffConsoleAccessCatalogGroupSchema = z.object({
  id: z.string(),
  label: z.string(),
  permissions: z.array(staffConsoleAccessCatalogItemSchema),
});

/**
 * `roleAccess` and `defaults` have the same shape, which lets the two be compared permission by
 * permission.
 */
export const staffConsoleAccessSettingsSchema = z.object({
  catalog: z.array(staffConsoleAccessCatalogGroupSchema),
  roleAccess: staffConsoleRoleAccessMatrixSchema,
  defaults: staffConsoleRoleAccessMatrixSchema,
  updatedAt: dateTime.nullable(),
  updatedByStaffUsername: nullableText,
});

/**
 * Takes the complete matrix: leaving out a role or a single permission fails, so a client has to
 * send back the values it doesn't change.
 */
export const staffConsoleRoleAccessUpdateSchema = z.object({ roleAccess: staffConsoleRoleAccessMatrixSchema });
/**
 * Because of the default, a body without `overrides` parses the same as one with an empty set.
 */
export const staffConsoleAccessOverridesUpdateSchema = z.object({ overrides: staffConsoleAccessOverridesSchema });

/**
 * Carries the role's defaults, the overrides and the outcome side by side. The schema doesn't
 * check that `effective` follows from the other two. The role may be null, but both full maps are
 * still required.
 */
export const staffUserConsoleAccessSchema = z.object({
  userId: id,
  staffRole: staffRoleSchema.nullable(),
  roleDefaults: staffConsolePermissionMapSchema,
  overrides: staffConsoleAccessOverridesSchema,
  effective: staffConsolePermissionMapSchema,
});

export const staffConsoleIdentitySchema = z.object({
  userId: id,
  email,
  username: z.string(),
  displayName: nullableText,
  avatarUrl: nullableText,
  isMasterAdmin: z.boolean(),
  staffRole: staffRoleSchema.nullable(),
  consoleAccess: staffConsolePermissionMapSchema,
});

export const STAFF_ROSTER_PAGE_SIZE = 25;

/**
 * A missing search text gets the default, so code after parsing has a string in `q` and needs no
 * check for undefined.
 */
export const staffRosterQuerySchema = z.object({
  q: text(0, 200).default(""),
  ...offsetPageQuerySchema(STAFF_ROSTER_PAGE_SIZE).shape,
});

export const staffRosterEntrySchema = z.object({
  userId: id,
  email,
  username: z.string(),
  displayName: nullableText,
  staffRole: staffRoleSchema,
  isStaff: z.boolean(),
  lastAuditAction: nullableText,
  lastAuditAt: dateTime.nullable(),
  grantedAt: dateTime.nullable(),
});

export const staffRosterPageSchema = z.object({
  staff: z.array(staffRosterEntrySchema),
  ...offsetPageMetaSchema.shape,
});

/**
 * The word must match exactly, including its case. It is part of the object as a literal, so it
 * needs no refinement.
 */
export const staffRoleChangeRequestSchema = z.object({
  staffRole: staffRoleSchema,
  confirmation: z.literal("UPDATE"),
});
