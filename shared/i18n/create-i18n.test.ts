import { expect, it } from "vitest";
import { createI18n } from "./create-i18n";

const { t, changeLanguage } = createI18n("de", {
  de: { "Saved: {{name}}.": "Gespeichert: {{name}}.", "Log in": "" },
});

it("translates whole sentences, and shows those without a translation in English", async () => {
  expect(t("Saved: {{name}}.", { name: "<Harbour>" })).toBe("Gespeichert: <Harbour>.");
  expect(t("Saved: {{name}}.", { name: "Dock \u202eplan" })).toBe("Gespeichert: Dock plan.");
  expect(t("Log in")).toBe("Log in");
  changeLanguage("fr");
  expect(t("Saved: {{name}}.", { name: "A" })).toBe("Saved: A.");
});
