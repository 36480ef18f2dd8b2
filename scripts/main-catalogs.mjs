import { scanSources } from "./texts/collect.mjs";

const isCatalog = (id) => /\/locales\/[a-z]+\.json$/.test(id);

/** Removes the texts that the main process doesn't show, because it loads all twelve catalogs at every start. */
export function mainCatalogs() {
  let ownTexts;
  return {
    name: "main-catalogs",
    enforce: "pre",
    transform(code, id) {
      if (!isCatalog(id)) {
        return null;
      }
      ownTexts ??= new Set(scanSources(["main"]).flatMap(({ keys }) => keys));
      const entries = Object.entries(JSON.parse(code)).filter(([key]) => ownTexts.has(key));
      return { code: JSON.stringify(Object.fromEntries(entries)), map: null };
    },
  };
}
