import type { BrowserWindow } from "electron";

let mainWindow: BrowserWindow | null = null;

export function setMainWindow(window: BrowserWindow): void {
  mainWindow = window;
}

/** Don't keep the result: on macOS the window can be closed and replaced. */
export const getMainWindow = (): BrowserWindow | null => (mainWindow?.isDestroyed() ? null : mainWindow);

export function focusMainWindow(): void {
  const window = getMainWindow();
  if (window?.isMinimized()) {
    window.restore();
  }
  window?.show();
  window?.focus();
}
