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
/** Longer than the interface waits before it ends the updating boot itself. */
const INSTALL_RECOVERY_MS = 30_000;

let quitFallback: NodeJS.Timeout | undefined;
let recovery: NodeJS.Timeout | undefined;

/** Reads what the last run left behind, once at start. */
export function restoreStatusFromFlags(): void {
  const begun = installFlag.read();
  const downloaded = downloadedFlag.read();
  if (begun && !isUpdateNewer(begun.version, getAppVersion())) {
    installFlag.remove();
    downloadedFlag.remove();
  } else if (begun) {
    // The installer has changed nothing. The update is still there to be tried again.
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

/** Without a downloaded update there is nothing to do. */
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

/** The client tells of an installation that could not begin as of any other error. */
export function noticeFailedInstall(status: UpdateStatus, before: UpdateStatus): void {
  if (before.state === "installing" && status.state === "error") {
    clearTimeout(quitFallback);
    installFlag.remove();
    noteInstallFailed();
  }
}

/** Called when the interface has come up after an update, and harmless at any other time. */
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
