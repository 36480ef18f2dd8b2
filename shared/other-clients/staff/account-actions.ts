/*
 * Checks the requests with which staff change or suspend an account. Destructive actions are built
 * from two small base objects, to which `refineConfirmation` adds the word that the action
 * expects. Suspensions share a duration object and a refinement that can wrap larger schemas, so
 * the rule for custom durations exists once.
 */
import { z } from "zod";
import { refineConfirmation } from "../../common/confirmation";
import { text, trimmedText } from "../../common/fields";
import { positiveQueryNumber } from "../../common/paging";
import { staffRoleSchema } from "./console-access";

/**
 * Any string passes at this level. The expected word comes in through `refineConfirmation`, so
 * this object isn't a sufficient check by itself.
 */
const confirmed = z.object({ confirmation: z.string() });
const confirmedWithUsername = confirmed.extend({ usernameConfirm: text(1, 100) });

export const staffDeleteAccountRequestSchema = refineConfirmation("DELETE", confirmedWithUsername);
export const staffRevokeConfirmationSchema = refineConfirmation("REVOKE", confirmed);
export const staffResetConfirmationSchema = refineConfirmation("RESET", confirmed);
/**
 * The role is optional here: a request without `staffRole` still parses, and its reader has to
 * handle that.
 */
export const staffRoleGrantConfirmationSchema = refineConfirmation(
  "GRANT",
  confirmed.extend({ staffRole: staffRoleSchema.optional() }),
);
export const staffRevokeWithUsernameConfirmationSchema = refineConfirmation("REVOKE", confirmedWithUsername);
export const staffUnverifyConfirmationSchema = refineConfirmation("UNVERIFY", confirmed);

export const staffDeleteAccountResponseSchema = z.object({ message: z.literal("Account deleted") });
export const staffActionMessageSchema = z.object({ message: z.string() });

export const STAFF_SUSPEND_DURATION_PRESETS = ["24h", "7d", "30d", "indefinite", "custom"] as const;
export const staffSuspendDurationPresetSchema = z.enum(STAFF_SUSPEND_DURATION_PRESETS);

/** One year. */
export const MAX_CUSTOM_SUSPEND_HOURS = 8760;

/**
 * An empty object is valid and means "7d". Hours may accompany any preset, but only "custom"
 * requires them, which an object schema can't express and the refinement below adds.
 */
export const staffSuspendDurationObjectSchema = z.object({
  durationPreset: staffSuspendDurationPresetSchema.default("7d"),
  customDurationHours: positiveQueryNumber.max(MAX_CUSTOM_SUSPEND_HOURS).optional(),
});
type SuspendDuration = z.infer<typeof staffSuspendDurationObjectSchema>;

/** `applies` returns whether the request suspends the account. */
export const refineStaffSuspendDuration = <Schema extends z.ZodType<SuspendDuration>>(
  schema: Schema,
  applies: (request: z.output<Schema>) => boolean = () => true,
) =>
  schema.refine(
    (request) => !applies(request) || request.durationPreset !== "custom" || request.customDurationHours !== undefined,
    { path: ["customDurationHours"], error: "Enter a duration in hours for custom suspension" },
  );

export const staffSuspendDurationSchema = refineStaffSuspendDuration(staffSuspendDurationObjectSchema);

/**
 * The reason is added before refining, so the check runs on the whole request. With the preset
 * "custom" and no hours it fails at `customDurationHours`; with 36 hours it passes.
 */
export const staffUserSuspendRequestSchema = refineStaffSuspendDuration(
  staffSuspendDurationObjectSchema.extend({ reason: trimmedText(1, 500) }),
);
