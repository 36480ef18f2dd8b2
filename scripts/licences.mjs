import { existsSync, readdirSync, readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { join } from "node:path";
import { root } from "./packages.mjs";

export const readManifest = (folder) => JSON.parse(readFileSync(join(folder, "package.json"), "utf8"));

/** Returns the folders of the packages in a manifest, and of those that they need. */
export function findPackages({ dependencies, optionalDependencies }, dependent = root, found = new Set()) {
  const { resolve } = createRequire(join(dependent, "package.json"));
  for (const name of Object.keys({ ...dependencies, ...optionalDependencies })) {
    // Optional packages for other systems aren't installed.
    const folder = resolve
      .paths(`${name}/package.json`)
      .map((place) => join(place, name))
      .find((place) => place.startsWith(root) && existsSync(place));
    if (folder && !found.has(folder)) {
      found.add(folder);
      findPackages(readManifest(folder), folder, found);
    }
  }
  return found;
}

function describe(folder) {
  const { name, version, license, author } = readManifest(folder);
  const texts = readdirSync(folder)
    .filter((file) => /^(licen[cs]e|copying|notice|ofl)(?!.*\.[cm]?js$)/i.test(file))
    .map((file) => readFileSync(join(folder, file), "utf8").trim());
  const holder = typeof author === "string" ? author : author?.name;
  return [`${name} ${version} (${license})`, ...(texts.length > 0 ? texts : [holder ?? ""])].join("\n\n").trim();
}

/** The licences of all packages that the client is made of, fonts included. */
export const readLicences = () =>
  [...findPackages(readManifest(root))]
    .map(describe)
    .sort()
    .join(`\n\n${"-".repeat(80)}\n\n`);
