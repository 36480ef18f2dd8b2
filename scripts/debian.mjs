// Programs that no npm package brings. Only root on Debian gets them installed, as in a container; others are told.
import { execFileSync } from "node:child_process";
import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";

export function runs(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** The paths under which a command of this name is found. */
export const findCommand = (name) =>
  (process.env.PATH ?? "")
    .split(delimiter)
    .map((folder) => join(folder, name))
    .filter(runs);

/** Answers whether it could. */
export function installDebianPackages(...names) {
  if (process.platform !== "linux" || process.getuid?.() !== 0 || !runs("/usr/bin/apt-get")) {
    return false;
  }
  console.log(`Installing from Debian: ${names.join(", ")} …`);
  const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  const quietly = { stdio: ["ignore", "ignore", "inherit"], env };
  execFileSync("apt-get", ["update", "-qq"], quietly);
  execFileSync("apt-get", ["install", "-y", "-qq", "--no-install-recommends", ...names], quietly);
  return true;
}
