import { app, Menu } from "electron";
import { readShellPolicy, type ShellPolicy } from "./window/window-keys";

/** The interface draws its own menus. Only macOS needs a system menu, for shortcuts such as copy, paste and quit. */
function resolveAppMenuPlan(
  { isPackaged, debugMode }: ShellPolicy,
  platform: NodeJS.Platform,
): "keep" | "remove" | "own" {
  if (!isPackaged || debugMode) {
    return "keep";
  }
  return platform === "darwin" ? "own" : "remove";
}

export function applyAppMenu(): void {
  const plan = resolveAppMenuPlan(readShellPolicy(), process.platform);
  if (plan === "remove") {
    Menu.setApplicationMenu(null);
  } else if (plan === "own") {
    Menu.setApplicationMenu(
      Menu.buildFromTemplate([
        {
          label: app.getName(),
          submenu: [
            { role: "about" },
            { type: "separator" },
            { role: "hide" },
            { role: "hideOthers" },
            { role: "unhide" },
            { type: "separator" },
            { role: "quit" },
          ],
        },
        { role: "editMenu" },
        { role: "windowMenu" },
      ]),
    );
  }
}
