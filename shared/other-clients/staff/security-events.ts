/*
 * Defines the security event log as staff search and read it, along with the overview, the
 * security state of one user, the policy values and the requests for staff actions. The event
 * shape is the centre: the page, the overview and the user detail all carry lists of it. The
 * constant lists of types, severities and sources feed the enums, which in turn check both the
 * events and the query filters.
 */
import { z } from "zod";
import { refineConfirmation } from "../../common/confirmation";
import { count, dateTime, id, text, trimmedText } from "../../common/fields";
import { offsetPageMetaSchema, offsetPageQuerySchema, repeatedQueryList } from "../../common/paging";
import { nullableText, STAFF_USERS_PAGE_SIZE } from "./common";

/**
 * "as const" keeps the literal values in the type; without it the enum below would be typed as
 * plain strings. An event whose type is not listed fails to parse, and with it the whole page, so
 * add a type here before events of that type are sent.
 */
export const SECURITY_EVENT_TYPES = [
  "LOGIN_SUCCESS",
  "LOGIN_FAILURE",
  "LOGOUT",
  "PASSWORD_RESET_REQUEST",
  "PASSWORD_RESET_SUCCESS",
  "MFA_CHALLENGE",
  "MFA_FAILURE",
  "SESSION_REVOKED",
  "USER_LOCKED",
  "USER_UNLOCKED",
  "ROLE_CHANGED",
  "PERMISSION_DENIED",
  "RATE_LIMITED",
  "ADMIN_ACTION",
  "API_KEY_CREATED",
  "API_KEY_REVOKED",
  "OAUTH_GRANT_CREATED",
  "OAUTH_GRANT_REVOKED",
  "OAUTH_REFRESH_REUSE_DETECTED",
  "SUSPICIOUS_ACTIVITY",
  "DEPLOY_NOTED",
  "OTHER",
] as const;
export const securityEventTypeSchema = z.enum(SECURITY_EVENT_TYPES);

export const SECURITY_EVENT_SEVERITIES = ["INFO", "WARN", "CRITICAL"] as const;
export const securityEventSeveritySchema = z.enum(SECURITY_EVENT_SEVERITIES);

export const SECURITY_EVENT_SOURCES = ["ADMIN_UI", "API", "AUTH", "SYSTEM", "JOB"] as const;
export const securityEventSourceSchema = z.enum(SECURITY_EVENT_SOURCES);

export const SECURITY_FILTER_MAX = 20;
export const securityEventTypesQuerySchema = repeatedQueryList(securityEventTypeSchema, SECURITY_FILTER_MAX);
export const securityEventSeveritiesQuerySchema = repeatedQueryList(securityEventSeveritySchema, SECURITY_FILTER_MAX);

/**
 * The filters are optional or take lists, and they are independent: the schema does not check that
 * from comes before to.
 */
export const staffSecurityEventQuerySchema = z.object({
  type: securityEventTypesQuerySchema,
  severity: securityEventSeveritiesQuerySchema,
  userId: id.optional(),
  ip: text(0, 64).optional(),
  from: dateTime.optional(),
  to: dateTime.optional(),
  q: text(0, 200).optional(),
  ...offsetPageQuerySchema(STAFF_USERS_PAGE_SIZE).shape,
});

/**
 * The values are unknown on purpose of the type, so code that reads them has to check what it got.
 * Events must carry the object, even if empty, while a note request may leave it out.
 */
const metadata = z.record(z.string(), z.unknown());

/**
 * Actor and target are separate and each id can be null, so an event may name both, one or neither
 * of them.
 */
export const staffSecurityEventSchema = z.object({
  id,
  createdAt: dateTime,
  type: securityEventTypeSchema,
  severity: securityEventSeveritySchema,
  actorUserId: id.nullable(),
  actorUsername: nullableText,
  targetUserId: id.nullable(),
  targetUsername: nullableText,
  ip: nullableText,
  userAgent: nullableText,
  requestId: nullableText,
  source: securityEventSourceSchema,
  summary: z.string(),
  metadata,
});

const events = z.array(staffSecurityEventSchema);

export const staffSecurityEventPageSchema = z.object({ events, ...offsetPageMetaSchema.shape });

export const staffSecurityOverviewWindowSchema = z.object({
  failedLogins: count,
  lockouts: count,
  rateLimits: count,
  critical: count,
});

/**
 * In the IP entries, count is both the field name and the imported schema, so renaming the import
 * would also rename the field in the data.
 */
export const staffSecurityOverviewSchema = z.object({
  last24h: staffSecurityOverviewWindowSchema,
  last7d: staffSecurityOverviewWindowSchema,
  topOffendingIps: z.array(z.object({ ip: z.string(), count })),
  recentCritical: events,
});

/**
 * locked is sent as its own flag beside lockedUntil, so readers need not compare times; the schema
 * does not check that the two agree.
 */
export const staffUserSecurityStateSchema = z.object({
  failedLoginCount: count,
  lockedUntil: dateTime.nullable(),
  lastLoginAt: dateTime.nullable(),
  lastLoginIp: nullableText,
  lastFailedLoginAt: dateTime.nullable(),
  mfaEnabled: z.boolean(),
  locked: z.boolean(),
});

export const staffUserSecurityDetailSchema = z.object({
  user: z.object({
    id,
    username: z.string(),
    displayName: nullableText,
    email: z.string(),
    isStaff: z.boolean(),
  }),
  state: staffUserSecurityStateSchema,
  activeSessionCount: count,
  events,
});

/**
 * Zero is refused, so a limit of 0 cannot be used to switch a policy off.
 */
const atLeastOne = z.int().min(1);

/**
 * The literal fields admit one value each: false for permissionDeniedLogged fails to parse. If one
 * of them becomes a choice, widen it here first.
 */
export const staffSecurityPolicySchema = z.object({
  lockoutMaxFailures: atLeastOne,
  lockoutWindowMinutes: atLeastOne,
  lockoutDurationMinutes: atLeastOne,
  eventRetentionDays: atLeastOne,
  permissionDeniedLogged: z.literal(true),
  rateLimitedLogged: z.literal(true),
  ipStorage: z.literal("full"),
});

export const staffSecurityReasonRequestSchema = z.object({ reason: trimmedText(1, 500) });
/**
 * confirmation itself accepts any string; the comparison with "REVOKE" is left to
 * refineConfirmation, which wraps the object once the field is there.
 */
export const staffSecurityRevokeRequestSchema = refineConfirmation(
  "REVOKE",
  staffSecurityReasonRequestSchema.extend({ confirmation: z.string() }),
);
/**
 * Type, severity and source are not part of the request. If a client sends them, parsing drops
 * them.
 */
export const staffSecurityEventNoteRequestSchema = z.object({
  summary: trimmedText(1, 280),
  userId: id.optional(),
  ip: text(0, 64).optional(),
  metadata: metadata.optional(),
});
