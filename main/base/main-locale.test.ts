import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, it, vi } from "vitest";

const userData = mkdtempSync(join(tmpdir(), "tarnivex-locale-"));
const file = join(userData, "language.json");
const changeLanguage = vi.hoisted(() => vi.fn());
vi.mock("electron", () => ({ app: { getPath: () => userData, getLocale: () => "de-AT" } }));
vi.mock("@shared/i18n/create-i18n", () => ({ createI18n: () => ({ changeLanguage }) }));
afterAll(() => rmSync(userData, { recursive: true, force: true }));

it("starts in the language that the interface had last, else in the system's", async () => {
  const { applyRendererLocale, initMainLocale } = await import("./main-locale");
  const started = () => {
    initMainLocale();
    return changeLanguage.mock.lastCall?.[0];
  };
  expect(started()).toBe("de");
  for (const damaged of ['{"locale":"DE"}', '{"locale":"xx"}', "null", "{"]) {
    writeFileSync(file, damaged);
    expect(started()).toBe("de");
  }
  expect([applyRendererLocale("fr"), applyRendererLocale("fr-FR"), applyRendererLocale("system")]).toEqual([
    true,
    false,
    false,
  ]);
  expect(readFileSync(file, "utf8")).toBe('{"locale":"fr"}');
  expect(started()).toBe("fr");
});
