import { readFileSync } from "node:fs";
import { app } from "electron";

function readProc(name: string): string | null {
  try {
    return readFileSync(`/proc/sys/kernel/${name}`, "utf8").trim();
  } catch {
    return null;
  }
}

/** An AppImage can't install Chromium's sandbox helper, which is needed where user namespaces are disabled. */
const shouldDisableLinuxSandbox = (
  platform: NodeJS.Platform,
  appImage: string | undefined,
  read: (name: string) => string | null,
): boolean =>
  platform === "linux" &&
  Boolean(appImage) &&
  (read("apparmor_restrict_unprivileged_userns") === "1" || read("unprivileged_userns_clone") === "0");

export function applyLinuxSandboxFallback(): void {
  if (shouldDisableLinuxSandbox(process.platform, process.env.APPIMAGE, readProc)) {
    app.commandLine.appendSwitch("no-sandbox");
    console.warn("[linux] User namespaces are restricted: the AppImage runs without the web engine's sandbox.");
  }
}
