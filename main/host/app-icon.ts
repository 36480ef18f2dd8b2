import { existsSync } from "node:fs";
import { join, resolve } from "node:path";

/** The first one that exists is used. Relative paths start at the main process's code. */
function resolveAppIconCandidates(platform: NodeJS.Platform, resourcesPath: string | undefined): string[] {
  const installed = platform === "linux" && resourcesPath ? [join(resourcesPath, "icon.png")] : [];
  const ofWindows = platform === "linux" || platform === "darwin" ? [] : ["../../build/icon.ico"];
  return [...installed, ...ofWindows, "../../build/icon.png", "../../../assets/brand/desktop_logo.png"];
}

export const resolveAppIconPath = (): string | undefined =>
  resolveAppIconCandidates(process.platform, process.resourcesPath)
    .map((path) => resolve(__dirname, path))
    .find((path) => existsSync(path));
