// Installs the packages if they are missing or older than the lock file. This only needs Node and npm.
import { spawnSync } from "node:child_process";
import { existsSync, rmSync, statSync } from "node:fs";
import { fileURLToPath } from "node:url";

export const root = fileURLToPath(new URL("..", import.meta.url));

export function ensurePackages() {
  const installed = `${root}node_modules/.package-lock.json`;
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync(`${root}package-lock.json`).mtimeMs) {
    return;
  }
  console.log("Installing packages …");
  const npm = process.platform === "win32" ? "npm.cmd" : "npm";
  const { status } = spawnSync(npm, ["ci", "--include=dev", "--no-audit", "--no-fund", "--loglevel=error"], {
    cwd: root,
    stdio: "inherit",
    shell: process.platform === "win32",
  });
  if (status !== 0) {
    console.error("The packages could not be installed. See the messages above.");
    process.exit(1);
  }
  // With these links, npm would run all scripts with Electron's version of Node, and Windows can't replace a program
  // that is running when the packages change.
  for (const ending of ["", ".cmd", ".ps1"]) {
    rmSync(`${root}node_modules/.bin/node${ending}`, { force: true });
  }
}
