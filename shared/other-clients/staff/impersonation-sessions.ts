/*
 * Defines the request for an impersonation, the running session and the answer with the link that
 * opens it. The limits on its length are constants used by one shared duration schema. Target and
 * actor have the same identity form, and the time left is given in whole seconds that can't go
 * below zero.
 */
import { z } from "zod";
import { dateTime, id, trimmedText, webAddress } from "../../common/fields";

/** How the staff console starts and ends an impersonation. This client only opens the resulting link. */

export const STAFF_IMPERSONATION_DURATION_MINUTES_MIN = 1;
export const STAFF_IMPERSONATION_DURATION_MINUTES_MAX = 10;
export const STAFF_IMPERSONATION_DURATION_MINUTES_DEFAULT = 5;

export const STAFF_IMPERSONATION_END_REASONS = ["manual", "replaced", "expired"] as const;

/**
 * Converts before checking, so "5" becomes 5. Fractions such as 2.5 are rejected, and an empty
 * string becomes 0 and fails the minimum.
 */
const durationMinutes = z.coerce
  .number<number | string>()
  .int()
  .min(STAFF_IMPERSONATION_DURATION_MINUTES_MIN)
  .max(STAFF_IMPERSONATION_DURATION_MINUTES_MAX);
const remainingSeconds = z.int().min(0);

/**
 * The default steps in before the conversion, which would turn a missing value into NaN and fail.
 * The username must not be empty but has no upper limit.
 */
export const startStaffImpersonationRequestSchema = z.object({
  confirmation: z.literal("IMPERSONATE"),
  usernameConfirm: trimmedText(1, Number.POSITIVE_INFINITY),
  durationMinutes: durationMinutes.default(STAFF_IMPERSONATION_DURATION_MINUTES_DEFAULT),
});

export const staffImpersonationIdentitySchema = z.object({
  userId: id,
  username: z.string(),
  displayName: z.string().nullable(),
});

export const staffImpersonationSessionSchema = z.object({
  id,
  target: staffImpersonationIdentitySchema,
  durationMinutes,
  startedAt: dateTime,
  expiresAt: dateTime,
  remainingSeconds,
});

export const staffImpersonationDeepLinkResponseSchema = z.object({
  sessionId: id,
  accessToken: z.string(),
  expiresAt: dateTime,
  deepLink: z.string(),
  apiBaseUrl: webAddress,
  target: staffImpersonationIdentitySchema,
  actor: staffImpersonationIdentitySchema,
  remainingSeconds,
});
