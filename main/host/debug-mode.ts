import type { BrowserWindow } from "electron";

export const isDebugMode = (): boolean => process.env.TARNIVEX_DEBUG === "1";

export function openDebugDevTools(window: BrowserWindow): void {
  if (isDebugMode()) {
    window.webContents.openDevTools({ mode: "detach" });
  }
}
