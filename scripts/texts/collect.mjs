// Collects all texts of the client.
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { runnerImport } from "vite";
import { root } from "../packages.mjs";
import commonWords from "./common-words.json" with { type: "json" };
import { findTexts } from "./find.mjs";

const ROOMS = ["shared", "main", "bridge", "interface"];
const ERROR_MESSAGES_FILE = "shared/errors/user-messages.ts";

/** Users don't see the texts in tests and in the gallery of controls. */
const isClientSource = (file) => /\.tsx?$/.test(file) && !/\.(test|d)\.tsx?$|\/testing[/.]|\/kit\/gallery\//.test(file);

/** What `findTexts` finds in each source file, with the file's path from the project's root. */
export const scanSources = (rooms = ROOMS) =>
  rooms
    .flatMap((room) => readdirSync(join(root, room), { recursive: true }).map((file) => `${room}/${file}`))
    .map((file) => file.replaceAll("\\", "/"))
    .filter(isClientSource)
    .sort()
    .map((file) => ({ file, ...findTexts(file, readFileSync(join(root, file), "utf8")) }));

/** The table of error messages is composed of many others, so it is loaded instead of parsed. */
async function loadErrorMessages() {
  const { module } = await runnerImport(join(root, ERROR_MESSAGES_FILE), {
    resolve: { alias: { "@shared": join(root, "shared") } },
  });
  return { file: ERROR_MESSAGES_FILE, keys: Object.values(module.USER_ERROR_MESSAGES) };
}

/** Single words that every catalog has to contain, even if no screen shows them yet. */
const COMMON_WORDS = { file: "scripts/texts/common-words.json", keys: commonWords };

/** Returns all keys in sorted order, with the files that use them. */
export async function collectKeys(sources) {
  const filesByKey = new Map();
  for (const { file, keys } of [...sources, await loadErrorMessages(), COMMON_WORDS]) {
    for (const key of keys) {
      filesByKey.set(key, (filesByKey.get(key) ?? new Set()).add(file));
    }
  }
  return [...filesByKey.keys()].sort().map((key) => ({ key, files: [...filesByKey.get(key)] }));
}

/** Lists the "variables" or "templates" in the sources, one per line. */
export const listPlaces = (sources, kind) =>
  sources.flatMap((source) => source[kind].map(({ line, code }) => `${source.file}:${line}\t${code}`));
