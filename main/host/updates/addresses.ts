import type { DesktopReleasePlatform } from "@shared/update-policy";
import { DESKTOP_LATEST_DOWNLOAD_PATH, DESKTOP_UPDATE_FEED_PATH } from "@shared/updates";
import { app } from "electron";
import { getApiBaseUrl } from "../../api/base-url";

/** Set at build time. Empty if updates are found beside the API. */
declare const COMPILED_RELEASES_ORIGIN: string;

const PLATFORMS: Readonly<Partial<Record<NodeJS.Platform, DesktopReleasePlatform>>> = {
  win32: "win",
  darwin: "mac",
  linux: "linux",
};

/** Null on systems for which there are no releases. */
export const findDesktopUpdatePlatform = (): DesktopReleasePlatform | null => PLATFORMS[process.platform] ?? null;

export function getDesktopUpdatePlatform(): DesktopReleasePlatform {
  const platform = findDesktopUpdatePlatform();
  if (!platform) {
    throw new Error(`Desktop auto-update is not supported on ${process.platform}`);
  }
  return platform;
}

export function getDesktopReleasesOrigin(): string {
  const setting = app.isPackaged ? COMPILED_RELEASES_ORIGIN : process.env.TARNIVEX_RELEASES_ORIGIN;
  return new URL(setting?.trim() || getApiBaseUrl()).origin;
}

export const getDesktopUpdateFeedUrl = (): string =>
  getDesktopReleasesOrigin() + DESKTOP_UPDATE_FEED_PATH + getDesktopUpdatePlatform();

export const buildDesktopLatestDownloadUrl = (origin: string): string =>
  `${origin}${DESKTOP_LATEST_DOWNLOAD_PATH}?platform=${getDesktopUpdatePlatform()}`;
