import { app, type BrowserWindow } from "electron";

export const isDebugMode = (): boolean => process.env.TARNIVEX_DEBUG === "1";

/** Writes the web engine's own log to the terminal. It's too late only for processes that have already started. */
export function applyDebugSwitches(): void {
  if (isDebugMode()) {
    app.commandLine.appendSwitch("enable-logging");
  }
}

export function openDebugDevTools(window: BrowserWindow): void {
  if (isDebugMode()) {
    window.webContents.openDevTools({ mode: "detach" });
  }
}
