import { readErrorMessage } from "@shared/errors/read-error";
import { app, shell } from "electron";
import type { AppUpdater } from "electron-updater";
import { handleRequests } from "../../services/handle";
import { buildDesktopLatestDownloadUrl, getDesktopReleasesOrigin } from "./addresses";
import { buildPolicyView, initForcedUpdateCoordinator, setForcedCallActive } from "./forced-update";
import {
  clearUpdateBootState,
  getBootMode,
  prepareInstallation,
  restoreStatusFromFlags,
  runUpdateInstallNow,
} from "./install";
import { getUpdatePreferences, writeAutoDownloadPreference } from "./preferences";
import { getUpdaterStatus, setUpdaterFailure, setUpdaterStatus } from "./status";
import { loadClientUpdatePolicy, refreshClientUpdatePolicy, startClientUpdatePolicyPoll } from "./update-policy";
import { checkNow, ensureAutoUpdaterReady, startUpdateDownload } from "./updater-client";

async function openDesktopInstaller(): Promise<null> {
  await shell.openExternal(buildDesktopLatestDownloadUrl(getDesktopReleasesOrigin()));
  return null;
}

/** Errors are reported through the status. */
const withClient = (source: "check" | "download", use: (client: AppUpdater) => Promise<void>): Promise<void> =>
  ensureAutoUpdaterReady().then(use, (failure) => setUpdaterFailure(failure, source));

/** In a development run these requests are answered, but nothing is updated. */
function registerUpdaterIpc(): void {
  handleRequests("updater", {
    getStatus: getUpdaterStatus,
    async check() {
      await refreshClientUpdatePolicy();
      if (app.isPackaged) {
        await withClient("check", checkNow);
      }
      return getUpdaterStatus();
    },
    async download() {
      if (app.isPackaged) {
        await withClient("download", startUpdateDownload);
      }
      return getUpdaterStatus();
    },
    async install() {
      if (app.isPackaged) {
        await runUpdateInstallNow();
      }
      return null;
    },
    getBootMode,
    clearUpdateBoot: clearUpdateBootState,
    getPreferences: getUpdatePreferences,
    setAutoDownload(autoDownload) {
      writeAutoDownloadPreference(autoDownload === true);
      const preferences = getUpdatePreferences();
      if (preferences.autoDownload && app.isPackaged && getUpdaterStatus().state === "available") {
        void withClient("download", startUpdateDownload);
      }
      return preferences;
    },
    getPolicyState: buildPolicyView,
    setCallActive(active) {
      setForcedCallActive(active === true);
      return null;
    },
    openInstaller: openDesktopInstaller,
  });
}

/**
 * The way of an update, by the states of `UpdateStatus`:
 * 1. `updater-client.ts` finds it ("available") and downloads it ("downloaded").
 * 2. When the user chooses "Restart", `install.ts` installs it and starts the new version ("installing"). Otherwise, the
 *    updater installs it by itself when the client quits.
 * 3. The next start finds out from the notes in `update-flags.ts` whether that has worked. If not, it offers the update
 *    again.
 *
 * While the service requires a newer version, `forced-update.ts` does all this without the user.
 */
export function initAutoUpdater(): void {
  loadClientUpdatePolicy();
  initForcedUpdateCoordinator();
  restoreStatusFromFlags();
  registerUpdaterIpc();
  startClientUpdatePolicyPoll();
  if (app.isPackaged) {
    ensureAutoUpdaterReady().then(prepareInstallation, (failure) =>
      setUpdaterStatus({ state: "error", message: readErrorMessage(failure) ?? "Update setup failed" }, true),
    );
  }
}
