/*
 * Defines the history of moderation actions and the edit of a user's profile by staff. Actions of
 * different kinds share one entry form, whose many nullable fields leave room for what a kind
 * lacks. The profile edit relies on `isStaffAvatarUrl`, which accepts two kinds of picture values
 * under different rules.
 */
import { z } from "zod";
import { displayNameValueSchema } from "../../account/sign-in";
import { carriesSomething, dateTime, id, text } from "../../common/fields";
import { limitQuerySchema, offsetPageMetaSchema, positiveQueryNumber, repeatedQueryList } from "../../common/paging";
import { nullableText, STAFF_USERS_PAGE_SIZE } from "./common";

export const staffModerationActionKindSchema = z.enum(["warn", "dismiss", "escalate", "suspend", "unsuspend"]);
export const staffModerationActionStatusSchema = z.enum([
  "pending",
  "acknowledged",
  "superseded",
  "active",
  "cleared",
  "closed",
]);

export const staffModerationActionSchema = z.object({
  id: z.string(),
  kind: staffModerationActionKindSchema,
  occurredAt: dateTime,
  staffUserId: id.nullable(),
  staffUsername: nullableText,
  staffDisplayName: nullableText,
  note: nullableText,
  reportId: id.nullable(),
  accountWarningId: id.nullable(),
  status: staffModerationActionStatusSchema.nullable(),
  suspendedUntil: dateTime.nullish(),
  durationPreset: z.string().nullish(),
  reversible: z.boolean(),
  reversal: z.enum(["supersede_warning", "unsuspend"]).nullable(),
  auditId: id.nullable(),
  ip: z.string().nullish(),
});

/**
 * The limit of 5 equals the number of action kinds, so it has to grow when a kind is added.
 */
export const staffModerationActionListQuerySchema = z.object({
  kind: repeatedQueryList(staffModerationActionKindSchema, 5),
  page: positiveQueryNumber.default(1),
  limit: limitQuerySchema(20, STAFF_USERS_PAGE_SIZE),
});

export const staffModerationActionListSchema = z.object({
  actions: z.array(staffModerationActionSchema),
  ...offsetPageMetaSchema.shape,
});

export const STAFF_AVATAR_URL_MAX = 80_000;

/** An uploaded image is a data URL, any other a web address. */
export function isStaffAvatarUrl(value: string): boolean {
  // The base64 marker must directly follow the image type. A data URL of another form falls
  // through to the last check, which rejects it for its scheme.
  if (/^data:image\/[a-z\d.+-]+;base64,/i.test(value)) {
    // Counts the characters of the whole value, including its prefix, not the bytes of the decoded
    // image.
    return value.length <= STAFF_AVATAR_URL_MAX;
  }
  // `canParse` comes first because `new URL` throws on a bad value. A path such as "/me.png" fails
  // there, as no base is given. The protocol includes the colon and is in lower case.
  return URL.canParse(value) && ["http:", "https:"].includes(new URL(value).protocol);
}

/**
 * The length limit applies to web addresses here too, though the function itself limits only
 * uploaded images.
 */
export const staffAvatarUrlSchema = text(0, STAFF_AVATAR_URL_MAX).refine(isStaffAvatarUrl, {
  error: "Must be an http(s) image URL or an uploaded image",
});

/**
 * Each field may be null or left out, and parsing keeps that difference for the code that applies
 * the edit.
 */
export const staffUserProfileEditRequestSchema = z
  .object({
    displayName: displayNameValueSchema.nullish(),
    bio: text(0, 500).nullish(),
    avatarUrl: staffAvatarUrlSchema.nullish(),
  })
  .refine(carriesSomething, { error: "At least one field is required" });
