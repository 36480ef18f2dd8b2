import type { BridgeExtras } from "@shared/ipc/bridge";
import type { PushChannel, ReadyChannel, Subscribe, Unsubscribe } from "@shared/ipc/pushes";
import { ipcRenderer, webFrame } from "electron/renderer";
import { requests, subscribe } from "./invoke";

const on =
  <Channel extends PushChannel>(channel: Channel): Subscribe<Channel> =>
  (listener) =>
    subscribe(channel, listener);

/**
 * The main process keeps what a link has opened until a page listens. These messages tell it when a page starts and
 * stops listening.
 */
function awaited<Channel extends PushChannel>(
  channel: Channel,
  listens: { ready: ReadyChannel; unready: ReadyChannel },
): Subscribe<Channel> {
  const listening = new Set<Unsubscribe>();
  return (listener) => {
    const unsubscribe = subscribe(channel, listener);
    listening.add(unsubscribe);
    ipcRenderer.send(listens.ready);
    return () => {
      unsubscribe();
      if (listening.delete(unsubscribe) && listening.size === 0) {
        ipcRenderer.send(listens.unready);
      }
    };
  };
}

function setTextZoom(factor: number): void {
  if (Number.isFinite(factor) && factor >= 0.5 && factor <= 2) {
    webFrame.setZoomFactor(factor);
  }
}

const windowButtons = requests("window");
const { cancelUpload: cancelAttachmentUpload } = requests("attachments");

export const EXTRAS: BridgeExtras = {
  app: {
    platform: process.platform,
    isFromMacStore: process.mas,
    setTextZoom,
    focusWindow: windowButtons.focus,
    minimizeWindow: windowButtons.minimize,
    toggleMaximizeWindow: windowButtons.toggleMaximize,
    closeWindow: windowButtons.close,
    onWindowCloseRequested: on("window:closeRequested"),
    answerWindowClose: windowButtons.answerClose,
    isWindowMaximized: windowButtons.isMaximized,
    onWindowMaximizedChange: on("window:maximizedChanged"),
    onHistoryCommand: on("app:historyCommand"),
    onRateLimited: on("app:rateLimited"),
  },
  auth: {
    endImpersonation: requests("auth").exitImpersonation,
    onSessionChanged: on("auth:sessionChanged"),
    onImpersonationError: awaited("auth:impersonationError", {
      ready: "auth:impersonation-error-ready",
      unready: "auth:impersonation-error-unready",
    }),
  },
  tasks: {
    cancelAttachmentUpload,
    onTransferProgress(listener) {
      const ends = [subscribe("attachments:transferProgress", listener), subscribe("tasks:transferProgress", listener)];
      return () => {
        for (const end of ends) {
          end();
        }
      };
    },
  },
  notes: { cancelAttachmentUpload, onTransferProgress: on("attachments:transferProgress") },
  teamFiles: { onTransferProgress: on("teamFiles:transferProgress") },
  notifications: {
    onNavigate: awaited("notifications:navigate", {
      ready: "notifications:navigate-ready",
      unready: "notifications:navigate-unready",
    }),
    onChanged: on("notifications:changed"),
  },
  slack: {
    onAccountLinkToken: awaited("slack:account-link-token", {
      ready: "slack:account-link-ready",
      unready: "slack:account-link-unready",
    }),
  },
  oauthProvider: {
    onConsentRequest: awaited("oauthProvider:consent-request", {
      ready: "oauthProvider:consent-ready",
      unready: "oauthProvider:consent-unready",
    }),
  },
  sync: { onEvent: on("sync:event"), onConnectionChanged: on("sync:connectionChanged"), onResumed: on("sync:resumed") },
  updater: { onStatus: on("updater:status"), onPolicy: on("updater:policy") },
};
