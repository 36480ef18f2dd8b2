import { app } from "electron";
import { getApiConfig } from "../api/api-config";
import { prepareNetwork } from "../api/system-network";
import { registerAuthHandlers } from "../auth/requests";
import { AuthSessionManager } from "../auth/session";
import { initMainLocale } from "../base/main-locale";
import { equipMainWindow } from "../base/main-window";
import { removeUnfinishedFiles } from "../base/replace-file";
import { registerDomains } from "../services/domains";
import { registerExportHandlers } from "../services/exports/requests";
import { registerAccountSuspendedHandler } from "../services/handle";
import { registerJoinTeamHandler } from "../services/join-team";
import { waitForWritesOnQuit } from "../services/running-writes";
import { registerTransferHandlers } from "../services/transfers/requests";
import { registerAppHandlers } from "./app-requests";
import { registerConnectHandlers } from "./connect/requests";
import { registerDebugHandlers } from "./debug-requests";
import { deliverTarnivexProtocolUrl } from "./links/deliver-link";
import { wireStaffImpersonationFlow } from "./links/impersonation-link";
import { deliverLinksWith } from "./links/scheme";
import { renewLinuxLauncher } from "./linux-desktop";
import { initReminderNotifications } from "./reminders";
import { onSessionChanged, reactToSuspension, restoreSessionAtStart, setSyncConnection } from "./session-changes";
import { registerSyncHandlers, SyncConnectionManager } from "./sync-connection";
import { initAutoUpdater } from "./updates/updater";
import { equipWindow } from "./window/equip-window";
import { registerWindowHandlers } from "./window/window-requests";

/** Starts everything that answers the window's requests. The order matters. */
export function startServices(): void {
  initMainLocale();
  const connection = getApiConfig();
  prepareNetwork(connection.baseUrl);
  const session = new AuthSessionManager({ ...connection, onSessionChanged });
  const apiConfig = {
    ...connection,
    getAccessToken: session.getAccessToken,
    onUnauthorized: session.handleUnauthorized,
    watchRenewal: session.watchRenewal,
  };

  registerAccountSuspendedHandler((failure) => reactToSuspension(session, failure));
  registerAppHandlers();
  registerWindowHandlers();
  registerDebugHandlers();
  registerAuthHandlers(session);
  registerDomains(apiConfig);
  waitForWritesOnQuit();
  app.on("quit", removeUnfinishedFiles);
  registerJoinTeamHandler(apiConfig);
  registerTransferHandlers(apiConfig);
  registerExportHandlers({ session, config: apiConfig });
  registerConnectHandlers(apiConfig);
  const syncConnection = new SyncConnectionManager(session, connection.baseUrl);
  setSyncConnection(syncConnection);
  registerSyncHandlers(syncConnection);
  wireStaffImpersonationFlow(session);
  equipMainWindow(equipWindow);
  deliverLinksWith(deliverTarnivexProtocolUrl);
  void restoreSessionAtStart(session);
  renewLinuxLauncher();
  initAutoUpdater();
  initReminderNotifications(apiConfig);
}
