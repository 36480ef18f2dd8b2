import { mkdirSync } from "node:fs";
import { resolve } from "node:path";
import { app } from "electron";

/**
 * Gives a development run its own data folder, apart from an installed client's. Has to come before the single-instance
 * lock, which lies in that folder.
 */
export function applyDevelopmentUserData(): void {
  const configHome = process.env.XDG_CONFIG_HOME?.trim();
  if (!app.isPackaged && configHome) {
    const folder = resolve(configHome, app.getName());
    mkdirSync(folder, { recursive: true, mode: 0o700 });
    app.setPath("userData", folder);
  }
}
