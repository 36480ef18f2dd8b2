import { expect, it } from "vitest";
import { i18n } from "./i18n";
import { inSentence } from "./in-sentence";

it.each([
  ["de", "Aufgaben", "Aufgaben"],
  ["fr", "Tâches", "tâches"],
] as const)("writes a label in %s as it stands inside a sentence", (language, label, expected) => {
  i18n.changeLanguage(language);
  expect(inSentence(label)).toBe(expected);
});
