/// <reference types="vite/types/importMeta.d.ts" />
import { type Catalog, createI18n } from "@shared/i18n/create-i18n";
import { isLocaleCode, type LocaleCode, resolveLocale, SOURCE_LOCALE, SUPPORTED_LOCALES } from "@shared/i18n/locales";
import { app } from "electron";
import { z } from "zod";
import { createStoredRecord } from "./stored-record";

/** Reduced at build time to the texts of the main process (`scripts/main-catalogs.mjs`). */
const CATALOGS = import.meta.glob<Catalog>("../../locales/*.json", { eager: true, import: "default" });

const i18n = createI18n(
  SOURCE_LOCALE,
  Object.fromEntries(SUPPORTED_LOCALES.map(({ code }) => [code, CATALOGS[`../../locales/${code}.json`] ?? {}])),
);

/** For the few texts that the main process shows itself, for example in notifications. */
export const t = i18n.t;

export const getMainLocale = (): LocaleCode => i18n.language;

const language = createStoredRecord("language.json", z.object({ locale: z.custom<LocaleCode>(isLocaleCode) }));

const setMainLocale = i18n.changeLanguage;

export function initMainLocale(): void {
  setMainLocale(language.read()?.locale ?? resolveLocale("system", [app.getLocale()]));
}

/** Switches to the interface's language and stores it for the next start. */
export function applyRendererLocale(locale: unknown): boolean {
  if (!isLocaleCode(locale)) {
    return false;
  }
  setMainLocale(locale);
  language.write({ locale });
  return true;
}
