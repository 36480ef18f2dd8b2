import { z } from "zod";
import { dateTime, text, trimmedText } from "./common/fields";
import { compareClientVersions } from "./updates";

export const CLIENT_UPDATE_PLATFORMS = ["win", "mac", "linux", "ios", "android"] as const;
export const clientUpdatePlatformSchema = z.enum(CLIENT_UPDATE_PLATFORMS);

/** The platforms of this client. */
export const desktopReleasePlatformSchema = z.enum(["win", "mac", "linux"]);
export type DesktopReleasePlatform = z.infer<typeof desktopReleasePlatformSchema>;

export const CLIENT_UPDATE_MESSAGE_MAX_LENGTH = 500;

export const clientUpdateVersionSchema = z
  .string()
  .trim()
  .regex(/^\d{1,5}\.\d{1,5}\.\d{1,5}$/, { error: "Use a version like 1.2.3" });

export const clientUpdatePolicySchema = z.object({
  platform: clientUpdatePlatformSchema,
  /** Older versions must update. */
  minimumVersion: clientUpdateVersionSchema.nullable(),
  /** Older versions are asked to update. */
  recommendedVersion: clientUpdateVersionSchema.nullable(),
  message: text(0, CLIENT_UPDATE_MESSAGE_MAX_LENGTH).nullable(),
  updatedAt: dateTime.nullable(),
});
export type ClientUpdatePolicy = z.infer<typeof clientUpdatePolicySchema>;

export const staffClientUpdatePolicySchema = clientUpdatePolicySchema.extend({
  updatedByStaffUsername: z.string().nullable(),
  /** The version that can be downloaded. Null for mobile platforms. */
  publishedVersion: z.string().nullable(),
});
export const staffClientUpdatePolicyListResponseSchema = z.object({ policies: z.array(staffClientUpdatePolicySchema) });

const blankAsNull = (value: unknown) => (typeof value === "string" && value.trim() === "" ? null : value);
const policyVersion = z.preprocess(blankAsNull, clientUpdateVersionSchema.nullable());

export const updateClientUpdatePolicyRequestSchema = z
  .object({
    minimumVersion: policyVersion,
    recommendedVersion: policyVersion,
    message: z.preprocess(blankAsNull, trimmedText(1, CLIENT_UPDATE_MESSAGE_MAX_LENGTH).nullable()),
  })
  .refine(
    ({ minimumVersion, recommendedVersion }) =>
      compareClientVersions(recommendedVersion ?? "", minimumVersion ?? "") !== -1,
    {
      path: ["recommendedVersion"],
      error: "Recommended version must be the same as or newer than the minimum version",
    },
  );
