import "./zoom";

/** Replaces the module `electron` in the main process. It only has the parts that the client uses. */
export { app } from "./app";
export { autoUpdater } from "./auto-updater";
export { clipboard } from "./clipboard";
export { desktopCapturer } from "./desktop-capturer";
export { ipcMain } from "./ipc-main";
export { Menu } from "./menu";
export { net } from "./network";
export { Notification } from "./notification";
export { powerMonitor } from "./power-monitor";
export { protocol } from "./protocol";
export { screen } from "./screen";
export { session } from "./session";
export { dialog, shell } from "./system";
export { BrowserWindow } from "./window/browser-window";
