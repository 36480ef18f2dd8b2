import { execFile } from "node:child_process";
import { copyFile, mkdir, readFile } from "node:fs/promises";
import { basename, dirname, join } from "node:path";
import { promisify } from "node:util";
import { app } from "electron";
import { replaceFile, replaceFileSync } from "../../base/replace-file";
import {
  buildProtocolHandlerDesktopEntry,
  type LinuxXdgDirs,
  resolveApplicationsEntryPath,
  resolveInstalledIconPath,
  resolveLinuxLauncherTarget,
  resolveLinuxXdgDirs,
} from "../linux-desktop";

const run = promisify(execFile);

/** Without these tools, the desktop finds the entry too, only later. */
const tryToRun = (tool: string, ...args: string[]) => run(tool, args).catch(() => {});

async function installIcon(dirs: LinuxXdgDirs): Promise<string | null> {
  const icon = resolveInstalledIconPath(dirs);
  try {
    await mkdir(dirname(icon), { recursive: true });
    await replaceFile(icon, (partial) => copyFile(join(process.resourcesPath, "icon.png"), partial));
    return icon;
  } catch {
    return null;
  }
}

export async function installLinuxProtocolHandler(
  launcherPath: string,
  dirs = resolveLinuxXdgDirs(),
): Promise<"unchanged" | "installed"> {
  const entry = buildProtocolHandlerDesktopEntry({ launcherPath, iconPath: await installIcon(dirs) });
  const file = resolveApplicationsEntryPath(dirs);
  if ((await readFile(file, "utf8").catch(() => null)) === entry) {
    return "unchanged";
  }
  await mkdir(dirname(file), { recursive: true });
  replaceFileSync(file, entry, 0o644);
  await tryToRun("update-desktop-database", dirname(file));
  await tryToRun("xdg-mime", "default", basename(file), "x-scheme-handler/tarnivex");
  return "installed";
}

/** Only for an AppImage: it has no installer that registers its links with the system. */
export function registerLinuxProtocolHandler(): void {
  const launcher = process.env.APPIMAGE?.trim() ? resolveLinuxLauncherTarget() : null;
  if (process.platform === "linux" && app.isPackaged && launcher) {
    installLinuxProtocolHandler(launcher).catch((failure) =>
      console.warn("[linux] Could not register the tarnivex:// handler:", failure),
    );
  }
}
