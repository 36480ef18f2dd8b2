// Installs the packages if they are missing or older than the lock file. This only needs Node and npm.
import { spawnSync } from "node:child_process";
import { existsSync, rmSync, statSync } from "node:fs";
import { fileURLToPath } from "node:url";

export const root = fileURLToPath(new URL("..", import.meta.url));

function installPackages() {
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
}

export function ensurePackages() {
  const installed = `${root}node_modules/.package-lock.json`;
  if (!existsSync(installed) || statSync(installed).mtimeMs < statSync(`${root}package-lock.json`).mtimeMs) {
    installPackages();
  }
  // With these links, npm would run all scripts with Electron's version of Node. Then Windows couldn't replace that
  // program when the packages change, because it would be running.
  for (const ending of ["", ".cmd", ".ps1"]) {
    rmSync(`${root}node_modules/.bin/node${ending}`, { force: true });
  }
}
