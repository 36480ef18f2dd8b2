import { readFileSync } from "node:fs";
import { join } from "node:path";
import { app } from "electron";
import { z } from "zod";

const manifestSchema = z.object({ name: z.literal("tarnivex"), version: z.string().min(1) });

function readManifestVersion(folder: string): string | undefined {
  try {
    return manifestSchema.parse(JSON.parse(readFileSync(join(folder, "package.json"), "utf8"))).version;
  } catch {
    return undefined;
  }
}

/** In a development run, Electron would return its own version. */
export function getAppVersion(): string {
  const own = app.isPackaged
    ? undefined
    : (readManifestVersion(app.getAppPath()) ?? readManifestVersion(join(__dirname, "../..")));
  return own ?? app.getVersion();
}

export const getAppVersionLabel = (): string => `v${getAppVersion()}${app.isPackaged ? "" : " · dev"}`;
