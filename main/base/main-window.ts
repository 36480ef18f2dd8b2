import type { BrowserWindow } from "electron";

type Equip = (window: BrowserWindow) => void;

let mainWindow: BrowserWindow | null = null;
let equip: Equip = () => {};

export function setMainWindow(window: BrowserWindow): void {
  mainWindow = window;
  equip(window);
}

/** Calls `next` for the current main window and for each later one. */
export function equipMainWindow(next: Equip): void {
  equip = next;
  const window = getMainWindow();
  if (window) {
    equip(window);
  }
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
