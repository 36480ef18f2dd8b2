import type { BrowserWindow } from "electron";
import { focusMainWindow, getMainWindow } from "../../base/main-window";
import { push } from "../../base/push";
import { handleRequests } from "../../services/handle";
import { answerClose } from "./close-guard";

export function attachWindowMaximizeEvents(window: BrowserWindow): void {
  window.on("maximize", () => push(window, "window:maximizedChanged", true));
  window.on("unmaximize", () => push(window, "window:maximizedChanged", false));
}

function toggleMaximize(): boolean {
  const window = getMainWindow();
  if (!window) {
    return false;
  }
  const maximize = !window.isMaximized();
  if (maximize) {
    window.maximize();
  } else {
    window.unmaximize();
  }
  return maximize;
}

export function registerWindowHandlers(): void {
  handleRequests("window", {
    focus: focusMainWindow,
    minimize: () => getMainWindow()?.minimize(),
    toggleMaximize,
    close: () => getMainWindow()?.close(),
    answerClose: (mayClose) => answerClose(mayClose === true),
    isMaximized: () => getMainWindow()?.isMaximized() ?? false,
  });
}
