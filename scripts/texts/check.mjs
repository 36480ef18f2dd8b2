// Part of the lint step. Fails if a text is composed inside `t` or `msg`, or if a catalog is incomplete.
import { findCatalogFaults, LANGUAGES, readCatalog } from "./catalogs.mjs";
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
const keys = (await collectKeys(sources)).map(({ key }) => key);
refuse(
  LANGUAGES.flatMap((language) => findCatalogFaults(language, readCatalog(language), keys)),
  "How to translate stands in docs/translating.md.",
);
