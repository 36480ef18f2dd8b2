import { isUpdateNewer, type UpdateBootMode, type UpdateStatus } from "@shared/updates";
import { app } from "electron";
import type { AppUpdater } from "electron-updater";
import { getAppVersion } from "../app-version";
import { getUpdaterStatus, setUpdaterFailure, setUpdaterStatus } from "./status";
import { downloadedFlag, installFlag } from "./update-flags";
import { noteInstallFailed } from "./update-policy";
import { ensureAutoUpdaterReady, takeUpDownload } from "./updater-client";

const UPDATE_QUIT_AND_INSTALL = { isSilent: true, isForceRunAfter: true };
const INSTALL_QUIT_FALLBACK_MS = 15_000;
/** Longer than the interface shows its "updating" screen. */
const INSTALL_RECOVERY_MS = 30_000;

let quitFallback: NodeJS.Timeout | undefined;
let recovery: NodeJS.Timeout | undefined;

/** Called once at start. Finds out how an update of the last run has ended. */
export function restoreStatusFromFlags(): void {
  const begun = installFlag.read();
  const downloaded = downloadedFlag.read();
  if (begun && !isUpdateNewer(begun.version, getAppVersion())) {
    installFlag.remove();
    downloadedFlag.remove();
  } else if (begun) {
    // The version is still the old one, so the installation has failed. The update can be tried again.
    noteInstallFailed();
    setUpdaterStatus({ state: "downloaded", version: begun.version }, true);
    recovery = setTimeout(clearUpdateBootState, INSTALL_RECOVERY_MS);
  } else if (downloaded && isUpdateNewer(downloaded.version, getAppVersion())) {
    setUpdaterStatus({ state: "downloaded", version: downloaded.version }, true);
  } else if (downloaded) {
    downloadedFlag.remove();
  }
}

export function getBootMode(): UpdateBootMode {
  const begun = installFlag.read();
  return begun ? { mode: "updating", version: begun.version } : { mode: "normal" };
}

/** Does nothing unless an update has been downloaded. */
export async function runUpdateInstallNow(): Promise<void> {
  if (getUpdaterStatus().state !== "downloaded") {
    return;
  }
  try {
    const client = await ensureAutoUpdaterReady();
    await takeUpDownload(client);
    const status = getUpdaterStatus();
    if (status.state === "downloaded") {
      installFlag.write({ version: status.version });
      setUpdaterStatus({ state: "installing", version: status.version }, true);
      installDownloadedUpdate(client);
    }
  } catch (failure) {
    setUpdaterFailure(failure, "download");
  }
}

function installDownloadedUpdate(client: AppUpdater): void {
  client.quitAndInstall(UPDATE_QUIT_AND_INSTALL.isSilent, UPDATE_QUIT_AND_INSTALL.isForceRunAfter);
  clearTimeout(quitFallback);
  quitFallback = setTimeout(() => {
    if (getUpdaterStatus().state === "installing") {
      app.exit(0);
    }
  }, INSTALL_QUIT_FALLBACK_MS);
}

/** The updater reports a failed installation like any other error. What tells them apart is the previous status. */
export function noticeFailedInstall(status: UpdateStatus, before: UpdateStatus): void {
  if (before.state === "installing" && status.state === "error") {
    clearTimeout(quitFallback);
    installFlag.remove();
    noteInstallFailed();
  }
}

/** Called when the interface has loaded. Ends the state of a start after an update, if there was one. */
export function clearUpdateBootState(): void {
  installFlag.remove();
  clearTimeout(recovery);
  clearTimeout(quitFallback);
  const status = getUpdaterStatus();
  if (status.state !== "downloaded" && status.state !== "installing") {
    return;
  }
  if (isUpdateNewer(status.version, getAppVersion())) {
    setUpdaterStatus({ state: "downloaded", version: status.version }, true);
  } else {
    downloadedFlag.remove();
    setUpdaterStatus({ state: "idle" }, true);
  }
}
