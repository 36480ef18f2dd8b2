import { app, type BrowserWindow } from "electron";

export const isDebugMode = (): boolean => process.env.TARNIVEX_DEBUG === "1";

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
