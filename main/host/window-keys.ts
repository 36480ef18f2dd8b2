import { app, type BrowserWindow, type Input } from "electron";
import { isDebugMode } from "./debug-mode";

export interface ShellPolicy {
  isPackaged: boolean;
  debugMode: boolean;
}

export const readShellPolicy = (): ShellPolicy => ({ isPackaged: app.isPackaged, debugMode: isDebugMode() });

type ShellKeyAction = "block" | "reload" | "hard-reload";

export function resolveShellKeyAction(
  { type, key, control, meta, shift, alt }: Pick<Input, "type" | "key" | "control" | "meta" | "shift" | "alt">,
  { isPackaged, debugMode }: ShellPolicy,
): ShellKeyAction | null {
  if (!isPackaged || debugMode || type !== "keyDown" || alt) {
    return null;
  }
  const modifier = control || meta;
  switch (key.toLowerCase()) {
    case "f12":
      return "block";
    case "i":
      return modifier && shift ? "block" : null;
    case "f5":
      return modifier ? "hard-reload" : "reload";
    case "r":
      return modifier ? (shift ? "hard-reload" : "reload") : null;
    default:
      return null;
  }
}

export function handleShellShortcuts({ webContents }: BrowserWindow): void {
  webContents.on("before-input-event", (event, input) => {
    const action = resolveShellKeyAction(input, readShellPolicy());
    if (action) {
      event.preventDefault();
    }
    if (action === "reload") {
      webContents.reload();
    } else if (action === "hard-reload") {
      webContents.reloadIgnoringCache();
    }
  });
}

/** The mouse's and the keyboard's back and forward buttons. */
export function attachHistoryCommands(window: BrowserWindow): void {
  const go = (command: string) => {
    const { navigationHistory } = window.webContents;
    if (command === "browser-backward" || command === "left") {
      navigationHistory.goBack();
    } else if (command === "browser-forward" || command === "right") {
      navigationHistory.goForward();
    }
  };
  window.on("app-command", (_event, command) => go(command));
  window.on("swipe", (_event, direction) => go(direction));
}
