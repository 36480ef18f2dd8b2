/*
 * Defines which installer, update and release data of the desktop client is valid. The filename
 * patterns are the base: the unions combine them for uploads and release records, and each
 * platform's feed schema takes the pattern of the file that its updates install from. The
 * remaining schemas cover the download query and its answers, including the one for a platform
 * without a build.
 */
import { z } from "zod";
import { dateTime, text, webAddress } from "../common/fields";
import { desktopReleasePlatformSchema } from "../update-policy";

/** The files that the service stores for downloads and updates of the client. */

const fileName = (pattern: RegExp, error: string) => z.string().regex(pattern, { error });

/**
 * The version needs exactly three numeric parts: 1.4.0 passes, 1.4 and 1.4.0-beta don't. The
 * pattern is anchored at both ends, so a folder before the name is rejected too.
 */
export const desktopReleaseWinInstallerFilenameSchema = fileName(
  /^Tarnivex-Setup-\d+\.\d+\.\d+\.exe$/,
  "Invalid installer filename",
);
export const desktopReleaseMacInstallerFilenameSchema = fileName(
  /^Tarnivex-\d+\.\d+\.\d+\.dmg$/,
  "Invalid mac installer filename",
);
export const desktopReleaseLinuxInstallerFilenameSchema = fileName(
  /^Tarnivex-\d+\.\d+\.\d+\.AppImage$/,
  "Invalid Linux installer filename",
);
/**
 * Unlike in the installer names, more text may follow the version, so an ending such as
 * 1.4.0-arm64.zip passes. Slashes and backslashes stay excluded, which keeps the value a bare
 * filename.
 */
export const desktopReleaseMacZipFilenameSchema = fileName(
  /^Tarnivex-\d+\.\d+\.\d+[^/\\]*\.zip$/,
  "Invalid mac update artifact filename",
);
export const desktopReleaseMacArtifactFilenameSchema = z.union([
  desktopReleaseMacInstallerFilenameSchema,
  desktopReleaseMacZipFilenameSchema,
]);
/**
 * The mac zip isn't accepted here. A mac release record therefore names the .dmg, while the mac
 * feed names the .zip.
 */
export const desktopReleaseUploadFilenameSchema = z.union([
  desktopReleaseWinInstallerFilenameSchema,
  desktopReleaseMacInstallerFilenameSchema,
  desktopReleaseLinuxInstallerFilenameSchema,
]);

const byteCount = z.int().min(1);

export const desktopReleaseLatestYmlFileSchema = z.object({ url: z.string(), sha512: z.string(), size: byteCount });

/**
 * Only `path` is held to the platform's filename pattern. The `url` of each listed file is any
 * string, but at least one file must be listed.
 */
const latestYml = (path: z.ZodString) =>
  z.object({ version: text(1), path, sha512: text(1), files: z.array(desktopReleaseLatestYmlFileSchema).min(1) });

/** The update feed of each platform. */
export const desktopReleaseLatestYmlSchemas = {
  win: latestYml(desktopReleaseWinInstallerFilenameSchema),
  mac: latestYml(desktopReleaseMacZipFilenameSchema),
  linux: latestYml(desktopReleaseLinuxInstallerFilenameSchema),
};

export const desktopReleaseSchema = z.object({
  version: z.string(),
  filename: desktopReleaseUploadFilenameSchema,
  sha512: z.string(),
  sizeBytes: byteCount,
  publishedAt: dateTime,
  platform: desktopReleasePlatformSchema,
});

/**
 * A missing platform becomes "win" here, while the download query below leaves it undefined, so
 * its reader can tell that none was given.
 */
export const desktopReleasePlatformQuerySchema = desktopReleasePlatformSchema.default("win");

export const desktopDownloadQuerySchema = z.object({
  platform: desktopReleasePlatformSchema.optional(),
  format: z.literal("json").optional(),
});

export const desktopSupportedPlatformLinkSchema = z.object({
  platform: desktopReleasePlatformSchema,
  downloadUrl: webAddress,
});

export const desktopDownloadResponseSchema = desktopSupportedPlatformLinkSchema.extend({
  version: z.string(),
  filename: z.string(),
});

export const desktopPlatformUnsupportedResponseSchema = z.object({
  code: z.literal("DESKTOP_PLATFORM_UNSUPPORTED"),
  message: z.string(),
  supportedPlatforms: z.array(desktopSupportedPlatformLinkSchema),
});
