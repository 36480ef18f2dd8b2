// Gathers the texts of the whole client.
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { runnerImport } from "vite";
import { root } from "../packages.mjs";
import commonWords from "./common-words.json" with { type: "json" };
import { findTexts } from "./find.mjs";

const ROOMS = ["shared", "main", "bridge", "interface"];
const ERROR_MESSAGES_FILE = "shared/errors/user-messages.ts";

/** No user reads what tests and the gallery of controls say. */
const isClientSource = (file) => /\.tsx?$/.test(file) && !/\.(test|d)\.tsx?$|\/testing[/.]|\/kit\/gallery\//.test(file);

/** What `findTexts` finds in each source file, with the file's path from the project's root. */
export const scanSources = (rooms = ROOMS) =>
  rooms
    .flatMap((room) => readdirSync(join(root, room), { recursive: true }).map((file) => `${room}/${file}`))
    .map((file) => file.replaceAll("\\", "/"))
    .filter(isClientSource)
    .sort()
    .map((file) => ({ file, ...findTexts(file, readFileSync(join(root, file), "utf8")) }));

/** The table of error messages is put together from many others, so it is run, not parsed. */
async function loadErrorMessages() {
  const { module } = await runnerImport(join(root, ERROR_MESSAGES_FILE), {
    resolve: { alias: { "@shared": join(root, "shared") } },
  });
  return { file: ERROR_MESSAGES_FILE, keys: Object.values(module.USER_ERROR_MESSAGES) };
}

/** Single words that every catalog holds, whether a screen shows them yet or not. */
const COMMON_WORDS = { file: "scripts/texts/common-words.json", keys: commonWords };

/** Every key in sorted order, with the files that use it. */
export async function collectKeys(sources) {
  const filesByKey = new Map();
  for (const { file, keys } of [...sources, await loadErrorMessages(), COMMON_WORDS]) {
    for (const key of keys) {
      filesByKey.set(key, (filesByKey.get(key) ?? new Set()).add(file));
    }
  }
  return [...filesByKey.keys()].sort().map((key) => ({ key, files: [...filesByKey.get(key)] }));
}

/** The sources' "variables" or "templates", a line each. */
export const listPlaces = (sources, kind) =>
  sources.flatMap((source) => source[kind].map(({ line, code }) => `${source.file}:${line}\t${code}`));
