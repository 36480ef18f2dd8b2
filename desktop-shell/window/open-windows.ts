import type { BrowserWindow } from "./browser-window";

const windows = new Set<BrowserWindow>();
let onLastClosed = () => {};
let onRefusal = () => {};

export const openWindows = (): BrowserWindow[] => [...windows];

export function whenLastWindowCloses(listener: () => void): void {
  onLastClosed = listener;
}

export function whenPageRefusesClosing(listener: () => void): void {
  onRefusal = listener;
}

export const noteRefusal = (): void => onRefusal();

export function addWindow(window: BrowserWindow): void {
  windows.add(window);
}

export function removeWindow(window: BrowserWindow): void {
  if (windows.delete(window) && windows.size === 0) {
    onLastClosed();
  }
}
