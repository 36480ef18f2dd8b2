import { expect, it } from "vitest";
import { matchLocale, resolveLocale } from "./locales";

it.each([
  ["de-AT", "de"],
  ["EN-gb", "en"],
  ["pt-PT", "pt"],
  ["zh-CN", "zh"],
  ["zh_SG", "zh"],
  ["zh-TW", null],
  ["zh_MO", null],
  ["zh-Hant", null],
  ["zh-Hant-CN", null],
  ["nb-NO", null],
  ["constructor", null],
  ["", null],
  [undefined, null],
])("shows the language %s with the catalog %s", (tag, locale) => {
  expect(matchLocale(tag)).toBe(locale);
});

it("uses the chosen language, or else the first system language that has a catalog", () => {
  expect(resolveLocale("system", ["zh-TW", "fr-FR", "de"])).toBe("fr");
  expect(resolveLocale("system", [])).toBe("en");
  expect(resolveLocale("ja", ["fr-FR"])).toBe("ja");
});
