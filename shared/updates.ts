import { clamp } from "./common/clamp";
import type { ClientUpdatePolicy } from "./update-policy";

/** Under the releases origin: the feeds, one per platform, and the full installer. */
export const DESKTOP_UPDATE_FEED_PATH = "/api/v1/desktop/updates/";
export const DESKTOP_LATEST_DOWNLOAD_PATH = "/api/v1/download/latest";

type VersionParts = [major: number, minor: number, patch: number];

/** A leading "v" and whatever follows the third number don't count. */
export function parseVersionParts(version: string): VersionParts | null {
  const match = /^v?(\d+)\.(\d+)\.(\d+)/i.exec(version.trim());
  return match && [Number(match[1]), Number(match[2]), Number(match[3])];
}

/** 1 when the first is newer, -1 when it is older, null when either can't be read. */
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

/** A running version that can't be read is never below another: the client must not block itself. */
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

/** What the interface is told of the policy. */
export interface UpdatePolicyView {
  level: ClientUpdateLevel;
  message: string | null;
  minimumVersion: string | null;
  recommendedVersion: string | null;
  currentVersion: string;
  /** Whether this installation can install an update itself. */
  canSelfUpdate: boolean;
  /** A forced installation was tried and did not take effect. */
  installFailed: boolean;
  /** To the forced restart. */
  countdown: { remainingMs: number; paused: boolean } | null;
}

/** The updater's one state. Sizes are in bytes, `total` is 0 while no size is known. */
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
  /** Only packaged builds update themselves. */
  supported: boolean;
}

/** A running download never reads 100: it is done when the status says so. */
export function resolveDownloadPercent(transferred: number, totalBytes: number, percentFromEvent?: number): number {
  const measured = totalBytes > 0 && Number.isFinite(transferred) && transferred >= 0;
  const percent = measured ? (transferred / totalBytes) * 100 : (percentFromEvent ?? 0);
  return Number.isFinite(percent) ? clamp(percent, 0, 99) : 0;
}

/** The same from the figures of a "downloading" status. */
export const resolveDownloadEffectivePercent = (percent: number, transferred = 0, total = 0): number =>
  resolveDownloadPercent(transferred, total, percent);
