/*
 * Describes the overview of desktop releases in the staff console, with one summary per platform
 * and the leftover files in its storage.
 */
import { z } from "zod";
import { count, dateTime, webAddress } from "../../common/fields";
import { desktopReleasePlatformSchema } from "../../update-policy";
import { nullableText } from "./common";

export const staffDesktopReleaseOrphanFileSchema = z.object({ name: z.string(), sizeBytes: count });

/**
 * The release fields can be null for a platform with the status "missing", whereas the feed
 * address is required in either case. The schema doesn't link the status to the nulls.
 */
export const staffDesktopReleaseSummarySchema = z.object({
  platform: desktopReleasePlatformSchema,
  status: z.enum(["published", "missing"]),
  version: nullableText,
  filename: nullableText,
  sha512: nullableText,
  sizeBytes: z.int().min(1).nullable(),
  publishedAt: dateTime.nullable(),
  downloadUrl: webAddress.nullable(),
  updateFeedUrl: webAddress,
  /** Files that don't belong to a published release. */
  orphanFiles: z.array(staffDesktopReleaseOrphanFileSchema),
  orphanTotalBytes: count,
});

export const staffDesktopReleaseListResponseSchema = z.object({
  platforms: z.array(staffDesktopReleaseSummarySchema),
});
