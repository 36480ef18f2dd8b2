// Part of the lint step. Refuses texts that can't be translated and faults in the catalogs. Texts that a catalog lacks
// are only listed, because they are often translated together at the end; with --complete, they are refused too.
import { findCatalogFaults, findMissing, LANGUAGES, readCatalog } from "./catalogs.mjs";
import { collectKeys, listPlaces, scanSources } from "./collect.mjs";

function refuse(faults, advice) {
  if (faults.length > 0) {
    console.error([...faults, advice].join("\n"));
    process.exitCode = 1;
  }
}

const sources = scanSources();
refuse(
  listPlaces(sources, "templates"),
  'A text is one whole literal: t("Connected {{name}}", { name }). What stays English stands outside t.',
);
refuse(
  listPlaces(sources, "bare"),
  'A text on the screen goes to t: t("Open"). If it stays English in every language: english("Open").',
);

const keys = (await collectKeys(sources)).map(({ key }) => key);
const catalogs = LANGUAGES.map((language) => ({ language, catalog: readCatalog(language) }));
const TRANSLATING = "How to translate stands in docs/translating.md.";
refuse(
  catalogs.flatMap(({ language, catalog }) => findCatalogFaults(language, catalog, keys)),
  TRANSLATING,
);

const lacking = new Map();
for (const { language, catalog } of catalogs) {
  for (const key of findMissing(catalog, keys)) {
    lacking.set(key, [...(lacking.get(key) ?? []), language]);
  }
}
const untranslated = [...lacking].map(([key, languages]) => `No translation: ${JSON.stringify(key)} (${languages})`);
if (process.argv.includes("--complete")) {
  refuse(untranslated, TRANSLATING);
} else if (untranslated.length > 0) {
  const note = [...untranslated, "The whole npm test refuses these."].join("\n");
  if (process.send) {
    // scripts/test.mjs only prints the output of steps that fail.
    process.send({ note });
  } else {
    console.log(note);
  }
}
