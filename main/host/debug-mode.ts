import { app, type BrowserWindow } from "electron";

export const isDebugMode = (): boolean => process.env.TARNIVEX_DEBUG === "1";

/**
 * Writes the web engine's own log to the terminal. It may come too late, as other switches from here do, but then it
 * does no harm.
 */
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
