/** What `require("electron")` gives the main process here: Electron's own names, as many as the client uses. */
export { app } from "./app";
export { ipcMain } from "./ipc-main";
export { Menu } from "./menu";
export { net } from "./network";
export { screen } from "./screen";
export { session } from "./session";
export { dialog, shell } from "./system";
export { BrowserWindow } from "./window/browser-window";
