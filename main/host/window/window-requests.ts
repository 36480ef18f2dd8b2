import type { BrowserWindow } from "electron";
import { focusMainWindow, getMainWindow } from "../../base/main-window";
import { push } from "../../base/push";
import { handleRequests } from "../../services/handle";
import { answerClose } from "./close-guard";

export function attachWindowMaximizeEvents(window: BrowserWindow): void {
  window.on("maximize", () => push(window, "window:maximizedChanged", true));
  window.on("unmaximize", () => push(window, "window:maximizedChanged", false));
}

/**
 * These tiling desktops never minimise a window. It would still think so and stop drawing, in full view. Sway doesn't
 * always give its name.
 */
const neverMinimizes = () =>
  Boolean(process.env.SWAYSOCK) || /\b(hyprland|niri|river)\b/i.test(process.env.XDG_CURRENT_DESKTOP ?? "");

function minimize(): void {
  if (!neverMinimizes()) {
    getMainWindow()?.minimize();
  }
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
    minimize,
    toggleMaximize,
    close: () => getMainWindow()?.close(),
    answerClose: (mayClose) => answerClose(mayClose === true),
    isMaximized: () => getMainWindow()?.isMaximized() ?? false,
  });
}
