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

function readMitTerms() {
  const licence = readFileSync(join(root, "node_modules/react/LICENSE"), "utf8");
  return licence.slice(licence.indexOf("Permission is hereby granted")).trim();
}

/** Some packages have no licence file, but their scripts begin with one. */
function readNotices(folder) {
  const scripts = readdirSync(folder, { recursive: true }).filter((file) => file.endsWith(".js"));
  const beginnings = scripts.map((file) => {
    const text = readFileSync(join(folder, file), "utf8");
    return /^(?:"use strict";\s*)?(\/\*.*?\*\/|(?:\/\/[^\n]*\n)+)/s.exec(text)?.[1].trim() ?? "";
  });
  return new Set(beginnings.filter((comment) => /copyright/i.test(comment)));
}

function describe(folder) {
  const { name, version, license, author } = readManifest(folder);
  const texts = readdirSync(folder)
    .filter((file) => /^(licen[cs]e|copying|notice|ofl)(?!.*\.[cm]?js$)/i.test(file))
    .map((file) => readFileSync(join(folder, file), "utf8").trim());
  if (texts.length === 0) {
    const holder = typeof author === "string" ? author : author?.name;
    texts.push(holder ?? "", license === "MIT" ? readMitTerms() : "", ...readNotices(folder));
  }
  return [`${name} ${version} (${license})`, ...texts.filter(Boolean)].join("\n\n");
}

/** The licences of all packages that the client is made of, fonts included. */
export const readLicences = () =>
  [...findPackages(readManifest(root))]
    .map(describe)
    .sort()
    .join(`\n\n${"-".repeat(80)}\n\n`);
