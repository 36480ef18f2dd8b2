import { expect, it } from "vitest";
import { createI18n } from "./create-i18n";

const { t, changeLanguage } = createI18n("de", {
  de: {
    "Saved: {{name}}.": "Gespeichert: {{name}}.",
    "Log in": "",
    Open: "Öffnen",
    Open_tasks: "Offen",
    Task: "Aufgabe",
    "{{count}} tasks": "{{count}} Aufgaben",
    "{{count}} tasks_zero": "Keine Aufgabe ({{count}})",
  },
});

it("translates whole sentences, and shows those without a translation in English", async () => {
  expect(t("Saved: {{name}}.", { name: "<Harbour>" })).toBe("Gespeichert: <Harbour>.");
  expect(t("Saved: {{name}}.", { name: "Dock \u202eplan" })).toBe("Gespeichert: Dock plan.");
  expect(t("Log in")).toBe("Log in");
  const context = "tasks";
  expect([t("Open"), t("Open", { context }), t("Task", { context })]).toEqual(["Öffnen", "Offen", "Aufgabe"]);
  expect([0, "0", 2].map((count) => t("{{count}} tasks", { count }))).toEqual([
    "Keine Aufgabe (0)",
    "Keine Aufgabe (0)",
    "2 Aufgaben",
  ]);
  changeLanguage("fr");
  expect(t("Saved: {{name}}.", { name: "A" })).toBe("Saved: A.");
  expect(t("Open", { context })).toBe("Open");
});
