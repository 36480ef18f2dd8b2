import { existsSync, mkdirSync, rmSync } from "node:fs";
import { dirname } from "node:path";
import type { LaunchAtLogin } from "@shared/ipc/host";
import { app } from "electron";
import { replaceFileSync } from "../base/replace-file";
import {
  buildAutostartDesktopEntry,
  resolveAutostartEntryPath,
  resolveInstalledIconPath,
  resolveLinuxLauncherTarget,
  resolveLinuxXdgDirs,
} from "./linux-desktop";

const isLaunchAtLoginSupported = (platform: NodeJS.Platform, isPackaged: boolean): boolean =>
  isPackaged && ["win32", "darwin", "linux"].includes(platform);

const isLinuxAutostartEnabled = (): boolean => existsSync(resolveAutostartEntryPath(resolveLinuxXdgDirs()));

function setLinuxAutostart(enabled: boolean, launcherPath: string): void {
  const dirs = resolveLinuxXdgDirs();
  const entry = resolveAutostartEntryPath(dirs);
  if (!enabled) {
    rmSync(entry, { force: true });
    return;
  }
  const iconPath = resolveInstalledIconPath(dirs);
  mkdirSync(dirname(entry), { recursive: true });
  const text = buildAutostartDesktopEntry({ launcherPath, iconPath: existsSync(iconPath) ? iconPath : null });
  replaceFileSync(entry, text, 0o644);
}

export function readLaunchAtLogin(): LaunchAtLogin {
  if (!isLaunchAtLoginSupported(process.platform, app.isPackaged)) {
    return { supported: false, openAtLogin: false };
  }
  const openAtLogin = process.platform === "linux" ? isLinuxAutostartEnabled() : app.getLoginItemSettings().openAtLogin;
  return { supported: true, openAtLogin };
}

export function writeLaunchAtLogin(openAtLogin: unknown): LaunchAtLogin {
  if (typeof openAtLogin !== "boolean") {
    throw new TypeError("openAtLogin must be a boolean");
  }
  if (isLaunchAtLoginSupported(process.platform, app.isPackaged)) {
    const launcherPath = process.platform === "linux" ? resolveLinuxLauncherTarget() : null;
    if (launcherPath) {
      setLinuxAutostart(openAtLogin, launcherPath);
    } else if (process.platform !== "linux") {
      app.setLoginItemSettings({ openAtLogin });
    }
  }
  return readLaunchAtLogin();
}
