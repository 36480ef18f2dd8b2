// npm run texts: every text that is handed to translation with its files, then the variables in `t`.
// npm run texts -- --missing de: the texts that German lacks.
import { ensurePackages } from "../packages.mjs";

ensurePackages();
const { collectKeys, listPlaces, scanSources } = await import("./collect.mjs");
const { findMissing, readCatalog } = await import("./catalogs.mjs");

const [option, language] = process.argv.slice(2);
const sources = scanSources();
const texts = await collectKeys(sources);
const list = (shown) => shown.map(({ key, files }) => `${JSON.stringify(key)}\t${files.join(" ")}`);
if (option === "--missing") {
  const all = texts.map(({ key }) => key);
  const missing = new Set(findMissing(readCatalog(language), all));
  console.log([`${missing.size} missing`, ...list(texts.filter(({ key }) => missing.has(key)))].join("\n"));
} else {
  const variables = listPlaces(sources, "variables");
  console.log(
    [`${texts.length} keys`, ...list(texts), "", `${variables.length} variables in t`, ...variables].join("\n"),
  );
}
