import { clamp } from "./common/clamp";
import type { ClientUpdatePolicy } from "./update-policy";

/** Paths on the releases server: the update feeds of all platforms, and the installer. */
export const DESKTOP_UPDATE_FEED_PATH = "/api/v1/desktop/updates/";
export const DESKTOP_LATEST_DOWNLOAD_PATH = "/api/v1/download/latest";

type VersionParts = [major: number, minor: number, patch: number];

/** Ignores a "v" at the start and everything after the third number. */
export function parseVersionParts(version: string): VersionParts | null {
  const match = /^v?(\d+)\.(\d+)\.(\d+)/i.exec(version.trim());
  return match && [Number(match[1]), Number(match[2]), Number(match[3])];
}

/** Returns 1 if the first version is newer, -1 if it is older, and null if one is invalid. */
export function compareClientVersions(first: string, second: string): 1 | 0 | -1 | null {
  const left = parseVersionParts(first);
  const right = parseVersionParts(second);
  if (left === null || right === null) {
    return null;
  }
  const difference = left[0] - right[0] || left[1] - right[1] || left[2] - right[2];
  if (difference === 0) {
    return 0;
  }
  return difference > 0 ? 1 : -1;
}

export const isUpdateNewer = (offered: string, running: string): boolean =>
  compareClientVersions(offered, running) === 1;

export type ClientUpdateLevel = "required" | "recommended" | "ok";

/** If the running version is invalid, no update is required. Otherwise the client could lock itself out. */
export function resolveClientUpdateLevel(
  policy: Pick<ClientUpdatePolicy, "minimumVersion" | "recommendedVersion"> | null | undefined,
  runningVersion: string | null | undefined,
): ClientUpdateLevel {
  const isBelow = (version: string | null | undefined) =>
    compareClientVersions(runningVersion ?? "", version ?? "") === -1;
  if (isBelow(policy?.minimumVersion)) {
    return "required";
  }
  return isBelow(policy?.recommendedVersion) ? "recommended" : "ok";
}

/** The update policy as the interface receives it. */
export interface UpdatePolicyView {
  level: ClientUpdateLevel;
  message: string | null;
  minimumVersion: string | null;
  recommendedVersion: string | null;
  currentVersion: string;
  /** Whether this installation can install an update itself. */
  canSelfUpdate: boolean;
  /** A required update was installed, but the old version is still running. */
  installFailed: boolean;
  /** The time until the forced restart. */
  countdown: { remainingMs: number; paused: boolean } | null;
}

/** Sizes are in bytes. `total` is 0 if the size is unknown. */
export type UpdateStatus =
  | { state: "idle" | "checking" }
  | { state: "available"; version: string; checkedAt: string }
  | { state: "not-available"; checkedAt: string }
  | { state: "downloading"; percent: number; transferred: number; total: number }
  | { state: "downloaded" | "installing"; version: string }
  | { state: "error"; message: string; source?: "check" | "download"; checkedAt?: string };

export type UpdateBootMode = { mode: "normal" } | { mode: "updating"; version: string };

export interface UpdatePreferences {
  autoDownload: boolean;
  /** Only packaged builds can update themselves. */
  supported: boolean;
}

/** At most 99. The download is only complete when the status changes. */
export function resolveDownloadPercent(transferred: number, totalBytes: number, percentFromEvent?: number): number {
  const measured = totalBytes > 0 && Number.isFinite(transferred) && transferred >= 0;
  const percent = measured ? (transferred / totalBytes) * 100 : (percentFromEvent ?? 0);
  return Number.isFinite(percent) ? clamp(percent, 0, 99) : 0;
}

/** The same for the values of a "downloading" status. */
export const resolveDownloadEffectivePercent = (percent: number, transferred = 0, total = 0): number =>
  resolveDownloadPercent(transferred, total, percent);
