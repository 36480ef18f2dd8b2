import { APP_ID } from "@shared/app-id";
import { app, BrowserWindow, dialog, net } from "electron";
import { getApiBaseUrl } from "../api/base-url";
import { recordApiOutcome } from "../api/network-state";
import { setDefaultApiNetworkObserver, setDefaultApiOnlineCheck } from "../api/request";
import { registerAuthHandlers } from "../auth/requests";
import { AuthSessionManager } from "../auth/session";
import { registerDomains } from "../services/domains";
import { registerExportHandlers } from "../services/exports/requests";
import { registerAccountSuspendedHandler } from "../services/handle";
import { registerJoinTeamHandler } from "../services/join-team";
import { waitForWritesOnQuit } from "../services/running-writes";
import { registerTransferHandlers } from "../services/transfers/requests";
import { applyAppMenu } from "./app-menu";
import { registerAppHandlers } from "./app-requests";
import { registerConnectHandlers } from "./connect/requests";
import { initRendererContentSecurityPolicy } from "./content-policy-header";
import { applyDebugSwitches } from "./debug-mode";
import { registerDebugHandlers } from "./debug-requests";
import { wireStaffImpersonationFlow } from "./links/impersonation-link";
import { handleOAuthProtocolArgv, registerOAuthProtocolHandlers } from "./links/scheme";
import { applyLinuxSandboxFallback } from "./linux-sandbox";
import { initMainLocale, t } from "./main-locale";
import { initReminderNotifications } from "./reminders";
import { onSessionChanged, reactToSuspension, restoreStoredSession, setSyncConnection } from "./session-changes";
import { registerSyncHandlers, SyncConnectionManager } from "./sync-connection";
import { initAutoUpdater } from "./updates/updater";
import { applyDevelopmentUserData } from "./user-data";
import { createWindow } from "./window/create-window";
import { getDevServerOrigin } from "./window/interface-page";
import { focusMainWindow } from "./window/main-window";
import { registerWindowHandlers } from "./window/window-requests";

function readApiBaseUrl(): string | null {
  try {
    return getApiBaseUrl();
  } catch (failure) {
    dialog.showErrorBox(
      t("Configuration error"),
      failure instanceof Error ? failure.message : "Invalid API configuration",
    );
    return null;
  }
}

/** The steps of a start. Their order matters. */
function openClient(): void {
  initMainLocale();
  setDefaultApiOnlineCheck(() => net.isOnline());
  setDefaultApiNetworkObserver(recordApiOutcome);
  const baseUrl = readApiBaseUrl();
  if (baseUrl === null) {
    app.quit();
    return;
  }
  const session = new AuthSessionManager({ baseUrl, onSessionChanged });
  const apiConfig = {
    baseUrl,
    getAccessToken: session.getAccessToken,
    onUnauthorized: session.handleUnauthorized,
    watchRenewal: session.watchRenewal,
  };

  registerAccountSuspendedHandler((failure) => reactToSuspension(session, failure));
  registerAppHandlers();
  registerWindowHandlers();
  registerDebugHandlers();
  initRendererContentSecurityPolicy({
    apiBaseUrl: baseUrl,
    isDev: !app.isPackaged,
    devServerOrigin: getDevServerOrigin(),
  });
  registerAuthHandlers(session);
  registerDomains(apiConfig);
  waitForWritesOnQuit();
  registerJoinTeamHandler(apiConfig);
  registerTransferHandlers(apiConfig);
  registerExportHandlers({ session, config: apiConfig });
  registerConnectHandlers(apiConfig);
  const syncConnection = new SyncConnectionManager(session, baseUrl);
  setSyncConnection(syncConnection);
  registerSyncHandlers(syncConnection);
  wireStaffImpersonationFlow(session);
  applyAppMenu();
  createWindow();
  handleOAuthProtocolArgv(process.argv);
  void restoreStoredSession(session);
  initAutoUpdater();
  initReminderNotifications(apiConfig);
  app.on("activate", () => {
    if (BrowserWindow.getAllWindows().length === 0) {
      createWindow();
    }
  });
}

// Windows only shows notifications of programs whose id belongs to an installed shortcut.
if (process.platform === "win32" && app.isPackaged) {
  app.setAppUserModelId(APP_ID);
}
applyDevelopmentUserData();
applyLinuxSandboxFallback();
applyDebugSwitches();
registerOAuthProtocolHandlers();

// A second launch passes its arguments to the running client and quits.
if (app.requestSingleInstanceLock()) {
  app.on("second-instance", (_event, argv) => {
    handleOAuthProtocolArgv(argv);
    focusMainWindow();
  });
  app.on("window-all-closed", () => {
    if (process.platform !== "darwin") {
      app.quit();
    }
  });
  void app.whenReady().then(openClient);
} else {
  app.quit();
}
