// npm run texts: every text that is handed to translation with its files, then the variables in `t`.
import { ensurePackages } from "../packages.mjs";

ensurePackages();
const { collectKeys, listPlaces, scanSources } = await import("./collect.mjs");

const sources = scanSources();
const keys = (await collectKeys(sources)).map(({ key, files }) => `${JSON.stringify(key)}\t${files.join(" ")}`);
const variables = listPlaces(sources, "variables");
console.log([`${keys.length} keys`, ...keys, "", `${variables.length} variables in t`, ...variables].join("\n"));
