import type { Bridge } from "@shared/ipc/bridge";
import type { ReadyChannel } from "@shared/ipc/pushes";
import { contextBridge, ipcRenderer } from "electron";
import { noteBridgeRateLimitUntil, requests, subscribe } from "./invoke";

subscribe("app:rateLimited", ({ backoffUntilMs }) => noteBridgeRateLimitUntil(backoffUntilMs));

const say = (channel: ReadyChannel) => ipcRenderer.send(channel);
let navigateListeners = 0;

const windowButtons = requests("window");

const bridge: Bridge = {
  app: {
    ...requests("app"),
    platform: process.platform,
    minimizeWindow: windowButtons.minimize,
    toggleMaximizeWindow: windowButtons.toggleMaximize,
    closeWindow: windowButtons.close,
    isWindowMaximized: windowButtons.isMaximized,
    onWindowMaximizedChange: (listener) => subscribe("window:maximizedChanged", listener),
    onRateLimited: (listener) => subscribe("app:rateLimited", listener),
  },
  auth: {
    ...requests("auth"),
    onSessionChanged: (listener) => subscribe("auth:sessionChanged", listener),
  },
  tasks: requests("tasks"),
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

for (const [name, object] of Object.entries(bridge)) {
  contextBridge.exposeInMainWorld(name, object);
}
