import type { BridgeExtras } from "@shared/ipc/bridge";
import type { ReadyChannel } from "@shared/ipc/pushes";
import { ipcRenderer } from "electron";
import { requests, subscribe } from "./invoke";

const say = (channel: ReadyChannel) => ipcRenderer.send(channel);
const windowButtons = requests("window");
let navigateListeners = 0;

export const EXTRAS: BridgeExtras = {
  app: {
    platform: process.platform,
    minimizeWindow: windowButtons.minimize,
    toggleMaximizeWindow: windowButtons.toggleMaximize,
    closeWindow: windowButtons.close,
    isWindowMaximized: windowButtons.isMaximized,
    onWindowMaximizedChange: (listener) => subscribe("window:maximizedChanged", listener),
    onRateLimited: (listener) => subscribe("app:rateLimited", listener),
  },
  auth: {
    onSessionChanged: (listener) => subscribe("auth:sessionChanged", listener),
  },
  notifications: {
    // A link waits in the main process until somebody listens, and waits again when nobody does any more.
    onNavigate(listener) {
      const unsubscribe = subscribe("notifications:navigate", listener);
      navigateListeners += 1;
      say("notifications:navigate-ready");
      return () => {
        unsubscribe();
        navigateListeners -= 1;
        if (navigateListeners === 0) {
          say("notifications:navigate-unready");
        }
      };
    },
  },
};
