// @vitest-environment jsdom
import { act, cleanup, renderHook, waitFor } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { installBridge } from "../testing/bridge";
import { i18n, t, useTranslation } from "./i18n";
import { getActiveLocale, LanguageRootProvider, readLanguagePreference, useLanguage } from "./language";

beforeEach(() => {
  localStorage.clear();
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

it.each([
  ["klingon", "system"],
  ["de", "de"],
  [null, "system"],
])("reads the stored choice %s as %s", (stored, preference) => {
  localStorage.setItem("tarnivex.language", stored ?? "");
  expect(readLanguagePreference()).toBe(preference);
});

it("follows the system until the user chooses, and tells the main process", async () => {
  const setLanguage = vi.fn(async () => null);
  installBridge({ app: { setLanguage } });
  vi.stubGlobal("navigator", { languages: ["zh-TW", "fr-FR"] });
  i18n.addCatalog("de", { Tasks: "Aufgaben" });
  const { result } = renderHook(useLanguage, { wrapper: LanguageRootProvider });
  await waitFor(() => expect(document.documentElement.lang).toBe("fr"));
  await act(() => result.current.setPreference("de"));
  await waitFor(() => expect(document.documentElement.lang).toBe("de"));
  expect([getActiveLocale(), i18n.t("Tasks"), readLanguagePreference()]).toEqual(["de", "Aufgaben", "de"]);
  expect(setLanguage.mock.calls).toEqual([["fr"], ["de"]]);
});

it("translates into the new language at once, in a component or outside", async () => {
  i18n.addCatalog("nl", { Board: "Bord" });
  const { result } = renderHook(() => useTranslation().t("Board"));
  expect([result.current, t("Board")]).toEqual(["Board", "Board"]);
  act(() => i18n.changeLanguage("nl"));
  expect([result.current, t("Board")]).toEqual(["Bord", "Bord"]);
});
