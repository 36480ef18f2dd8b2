// Checks the catalogs in `locales/`.
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { importSource } from "../build.mjs";
import { root } from "../packages.mjs";
import borrowed from "./borrowed-words.json" with { type: "json" };
import { hasWords, NAME, PLACEHOLDER, textOf } from "./words.mjs";

const { SUPPORTED_LOCALES, SOURCE_LOCALE } = await importSource("shared/i18n/locales.ts");
/** All languages with a catalog. English has none, because its texts are in the code. */
export const LANGUAGES = SUPPORTED_LOCALES.map(({ code }) => code).filter((code) => code !== SOURCE_LOCALE);

const partsOf = (text, pattern) => [...new Set(text.match(pattern) ?? [])].sort();
const placeholdersOf = (text) => partsOf(text, PLACEHOLDER).join();

export const readCatalog = (language) => JSON.parse(readFileSync(join(root, `locales/${language}.json`), "utf8"));

export const findMissing = (catalog, keys) => keys.filter((key) => !catalog[key]);

/**
 * Returns one line for each fault in a catalog, besides the texts that it lacks.
 * @param {string} language
 * @param {Record<string, string>} catalog
 * @param {string[]} keys Every text of the client, sorted.
 * @param {string[]} allowed The texts that this language takes over from English.
 */
export function findCatalogFaults(language, catalog, keys, allowed = borrowed[language]) {
  const known = new Set(keys);
  const told = (what, key) => `locales/${language}.json: ${what}: ${JSON.stringify(key)}`;
  const faultOf = ([key, value]) => {
    if (!known.has(key.replace(/_zero$/, ""))) {
      return "no text of the client";
    }
    const text = textOf(key);
    if (placeholdersOf(text) !== placeholdersOf(value)) {
      return "other placeholders";
    }
    if (partsOf(text, NAME).some((name) => !value.includes(name))) {
      return "a name is translated";
    }
    return value === text && hasWords(text) && !allowed.includes(text) ? "still English" : undefined;
  };
  const entries = Object.entries(catalog).filter(([, value]) => value);
  const inOrder = Object.keys(catalog);
  return [
    ...entries.filter(faultOf).map((entry) => told(faultOf(entry), entry[0])),
    ...inOrder.filter((key, at) => at > 0 && key < inOrder[at - 1]).map((key) => told("out of order", key)),
  ];
}
