// Checks the catalogs in `locales/`.
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { importSource } from "../build.mjs";
import { root } from "../packages.mjs";
import borrowed from "./borrowed-words.json" with { type: "json" };

const { SUPPORTED_LOCALES, SOURCE_LOCALE } = await importSource("shared/i18n/locales.ts");
/** All languages with a catalog. English has none, because its texts are in the code. */
export const LANGUAGES = SUPPORTED_LOCALES.map(({ code }) => code).filter((code) => code !== SOURCE_LOCALE);

/** Names that are the same in every language, even inside a sentence. */
const NAMES =
  "Tarnivex Apple Asana CSV Discord Figma GitHub Google Microsoft Notion Outlook PDF Slack Trello URL Zapier Zaps ZIP".split(
    " ",
  );
const NAME = new RegExp(`(?<![A-Za-z])(?:${NAMES.join("|")})(?![A-Za-z])`, "g");
const PLACEHOLDER = /\{\{[^}]*\}\}/g;

const partsOf = (text, pattern) => [...new Set(text.match(pattern) ?? [])].sort();
const placeholdersOf = (text) => partsOf(text, PLACEHOLDER).join();
/** Whether a text contains words to translate besides names and placeholders. */
const hasWords = (key) => /[A-Za-z]/.test(key.replace(PLACEHOLDER, "").replace(NAME, ""));

export const readCatalog = (language) => JSON.parse(readFileSync(join(root, `locales/${language}.json`), "utf8"));

export const findMissing = (catalog, keys) => keys.filter((key) => !catalog[key]);

/**
 * Returns one line for each fault in a catalog.
 * @param {string} language
 * @param {Record<string, string>} catalog
 * @param {string[]} keys Every text of the client, sorted.
 * @param {string[]} allowed The texts that this language takes over from English.
 */
export function findCatalogFaults(language, catalog, keys, allowed = borrowed[language]) {
  const known = new Set(keys);
  const told = (what, key) => `locales/${language}.json: ${what}: ${JSON.stringify(key)}`;
  const faultOf = ([key, value]) => {
    if (!known.has(key)) {
      return "no text of the client";
    }
    if (placeholdersOf(key) !== placeholdersOf(value)) {
      return "other placeholders";
    }
    if (partsOf(key, NAME).some((name) => !value.includes(name))) {
      return "a name is translated";
    }
    return value === key && hasWords(key) && !allowed.includes(key) ? "still English" : undefined;
  };
  const entries = Object.entries(catalog).filter(([, value]) => value);
  const inOrder = Object.keys(catalog);
  return [
    ...findMissing(catalog, keys).map((key) => told("missing", key)),
    ...entries.filter(faultOf).map((entry) => told(faultOf(entry), entry[0])),
    ...inOrder.filter((key, at) => at > 0 && key < inOrder[at - 1]).map((key) => told("out of order", key)),
  ];
}
