import { existsSync } from "node:fs";
import { join } from "node:path";

/** The kind of Mac that isn't building the package. The package fits both. */
const otherArch = (arch) => (arch === "arm64" ? "x64" : "arm64");

const distOf = (electronDist, arch) => `${electronDist}-${otherArch(arch)}`;

/** Returns what is missing for the other kind of Mac, or null. The packages of this one are installed anyway. */
export function findMissingMacBinary(electronDist, packages, arch = process.arch) {
  const other = otherArch(arch);
  const keyring = `@napi-rs/keyring-darwin-${other}`;
  if (!existsSync(join(distOf(electronDist, arch), "version"))) {
    return `The package is for every Mac, so unpack Electron's archive for darwin-${other} into ${distOf(electronDist, arch)}`;
  }
  if (!existsSync(join(packages, keyring))) {
    return `The package is for every Mac, so add the other keyring: npm install --no-save --include=dev --force ${keyring}@2.1`;
  }
  return null;
}

/** Returns Electron's folder for each half of the package, in the form that electron-builder asks for. */
export const macElectronDist =
  (electronDist, building = process.arch) =>
  ({ arch }) =>
    arch === building ? electronDist : distOf(electronDist, building);
