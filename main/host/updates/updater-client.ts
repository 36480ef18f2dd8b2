import { isUpdateNewer, resolveDownloadPercent, type UpdateStatus } from "@shared/updates";
import type { AppUpdater, UpdateInfo } from "electron-updater";
import { getAppVersion } from "../app-version";
import { getDesktopUpdateFeedUrl, getDesktopUpdatePlatform } from "./addresses";
import { startDownloadProgressPolling } from "./pending-folder";
import { readAutoDownloadPreference } from "./preferences";
import { getUpdaterStatus, setUpdaterFailure, setUpdaterStatus } from "./status";
import { downloadedFlag } from "./update-flags";
import { isForcedRequired } from "./update-policy";

const STARTUP_CHECK_DELAY_MS = 10_000;
const CHECK_INTERVAL_MS = 4 * 3_600_000;

/** Of the files that make up an update, the one that the client fetches. */
const INSTALLER_ENDINGS = { win: ".exe", mac: ".zip", linux: ".AppImage" };

let ready: Promise<AppUpdater> | null = null;
let downloadInFlight: Promise<void> | null = null;
/** As the feed announced it, 0 until then. */
let expectedDownloadBytes = 0;
/** The client remembers no download of an earlier run until it is asked for it again. */
let holdsDownload = false;

/** The one auto-update client, made on first use. */
export function ensureAutoUpdaterReady(): Promise<AppUpdater> {
  ready ??= openClient();
  return ready;
}

async function openClient(): Promise<AppUpdater> {
  const url = getDesktopUpdateFeedUrl();
  const { autoUpdater } = await import("electron-updater");
  autoUpdater.setFeedURL({ provider: "generic", url });
  startAutoUpdateChecks(autoUpdater);
  return autoUpdater;
}

function startAutoUpdateChecks(client: AppUpdater): void {
  client.logger = null;
  client.autoDownload = false;
  client.autoInstallOnAppQuit = true;
  client.disableDifferentialDownload = true;
  client.on("checking-for-update", () => setUpdaterStatus({ state: "checking" }));
  client.on("update-available", (update) => onUpdateAvailable(client, update));
  client.on("update-not-available", () => setUpdaterStatus({ state: "not-available", checkedAt: now() }));
  client.on("download-progress", ({ transferred, total, percent }) =>
    reportDownloadProgress(transferred, total, percent),
  );
  client.on("update-downloaded", ({ version }) => onUpdateDownloaded(version));
  client.on("error", (failure) => setUpdaterFailure(failure, isUnderWay(getUpdaterStatus()) ? "download" : "check"));
  setTimeout(runBackgroundCheck, STARTUP_CHECK_DELAY_MS);
  setInterval(runBackgroundCheck, CHECK_INTERVAL_MS);
}

const now = () => new Date().toISOString();
const isUnderWay = ({ state }: UpdateStatus) => state === "downloading" || state === "installing";

export async function checkNow(client: AppUpdater): Promise<void> {
  try {
    await client.checkForUpdates();
  } catch (failure) {
    setUpdaterFailure(failure, "check");
  }
}

/** A check that fails must not take away an update that is ready to install. */
const isBackgroundUpdateCheckBlocked = (status: UpdateStatus) =>
  isUnderWay(status) || (status.state === "downloaded" && holdsDownload);

export async function runBackgroundCheck(): Promise<void> {
  if (ready && !isBackgroundUpdateCheckBlocked(getUpdaterStatus())) {
    await checkNow(await ready);
  }
}

function onUpdateAvailable(client: AppUpdater, { version, files }: UpdateInfo): void {
  if (!isUpdateNewer(version, getAppVersion())) {
    setUpdaterStatus({ state: "not-available", checkedAt: now() });
    return;
  }
  const ending = INSTALLER_ENDINGS[getDesktopUpdatePlatform()];
  expectedDownloadBytes = files.find(({ url }) => url.endsWith(ending))?.size ?? 0;
  setUpdaterStatus({ state: "available", version, checkedAt: now() });
  if (getUpdaterStatus().state === "downloaded") {
    // Known from an earlier run. Only the client can tell whether the file is still there.
    void fetchUpdate(client);
  } else if (readAutoDownloadPreference() || isForcedRequired()) {
    void startUpdateDownload(client);
  }
}

function onUpdateDownloaded(version: string): void {
  holdsDownload = true;
  downloadedFlag.write({ version });
  setUpdaterStatus({ state: "downloaded", version });
}

/** Joins the download that runs, if any. How it ends is told by the status. */
export function startUpdateDownload(client: AppUpdater): Promise<void> {
  if (!downloadInFlight) {
    setUpdaterStatus({ state: "downloading", percent: 0, transferred: 0, total: expectedDownloadBytes }, true);
  }
  return fetchUpdate(client);
}

function fetchUpdate(client: AppUpdater): Promise<void> {
  downloadInFlight ??= download(client).finally(() => {
    downloadInFlight = null;
  });
  return downloadInFlight;
}

async function download(client: AppUpdater): Promise<void> {
  const stopMeasuring = startDownloadProgressPolling((bytes) => {
    const status = getUpdaterStatus();
    if (status.state === "downloading") {
      reportDownloadProgress(Math.max(status.transferred, bytes));
    }
  });
  try {
    await client.downloadUpdate();
  } catch (failure) {
    setUpdaterFailure(failure, "download");
  } finally {
    stopMeasuring();
  }
}

function reportDownloadProgress(transferred: number, announced = 0, percentFromEvent?: number): void {
  // The last report may come after the end.
  if (downloadInFlight) {
    const total = announced > 0 ? announced : expectedDownloadBytes;
    const percent = resolveDownloadPercent(transferred, total, percentFromEvent);
    setUpdaterStatus({ state: "downloading", percent, transferred, total }, true);
  }
}

/** Brings a download of an earlier run before the client, which can install nothing else. */
export async function takeUpDownload(client: AppUpdater): Promise<void> {
  if (!holdsDownload) {
    await client.checkForUpdates();
    await fetchUpdate(client);
  }
}
