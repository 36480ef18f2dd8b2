import { existsSync, mkdirSync, readFileSync, rmSync } from "node:fs";
import { dirname } from "node:path";
import type { LaunchAtLogin } from "@shared/ipc/host";
import { app } from "electron";
import { replaceFileSync } from "../base/replace-file";
import {
  buildAutostartDesktopEntry,
  quoteDesktopExecArg,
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

/**
 * An AppImage has its version in its name, so after an update an existing entry would start nothing. Its other lines
 * stay, because the desktop's settings can change them.
 */
export function renewLinuxAutostart(launcherPath = resolveLinuxLauncherTarget()): void {
  if (process.platform !== "linux" || !app.isPackaged || !launcherPath || !isLinuxAutostartEnabled()) {
    return;
  }
  const entry = resolveAutostartEntryPath(resolveLinuxXdgDirs());
  try {
    const text = readFileSync(entry, "utf8");
    const renewed = text.replace(/^Exec=.*$/m, () => `Exec=${quoteDesktopExecArg(launcherPath)}`);
    if (renewed !== text) {
      replaceFileSync(entry, renewed, 0o644);
    }
  } catch (failure) {
    console.warn("[linux] Could not renew the entry that launches the client at login.", failure);
  }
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
