import type { BrowserWindow } from "electron";

let mainWindow: BrowserWindow | null = null;

export function setMainWindow(window: BrowserWindow): void {
  mainWindow = window;
}

/** The present main window. Ask at each use: on macOS it may be another one by then. */
export const getMainWindow = (): BrowserWindow | null => (mainWindow?.isDestroyed() ? null : mainWindow);

export function focusMainWindow(): void {
  const window = getMainWindow();
  if (window?.isMinimized()) {
    window.restore();
  }
  window?.show();
  window?.focus();
}
