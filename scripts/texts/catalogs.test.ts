import { expect, it } from "vitest";
import { findCatalogFaults, findMissing } from "./catalogs.mjs";

it("reports texts that a catalog lacks, and placeholders that a translation has lost", () => {
  const catalog = {
    App: "App",
    "Connect Slack": "Lockerheit verbinden",
    "Hi {{name}}": "Hallo {{Name}}",
    Later: "",
    "Nobody asks": "Niemand fragt",
    PDF: "PDF",
    Save: "Save",
    Save_action: "Save",
    Add: "Hinzufügen",
    "{{count}}%": "{{count}}%",
  };
  const keys = ["Add", "App", "Connect Slack", "Hi {{name}}", "Later", "PDF", "Save", "Save_action", "{{count}}%"];
  expect(findCatalogFaults("de", catalog, keys, ["App"])).toEqual([
    'locales/de.json: a name is translated: "Connect Slack"',
    'locales/de.json: other placeholders: "Hi {{name}}"',
    'locales/de.json: no text of the client: "Nobody asks"',
    'locales/de.json: still English: "Save"',
    'locales/de.json: still English: "Save_action"',
    'locales/de.json: out of order: "Add"',
  ]);
  expect(findMissing(catalog, keys)).toEqual(["Later"]);
});
