import type { Catalog } from "@shared/i18n/create-i18n";
import { isLocaleCode, type LanguagePreference, type LocaleCode, resolveLocale } from "@shared/i18n/locales";
import { type ReactNode, useEffect, useMemo, useState } from "react";
import { i18n } from "./i18n";
import { provided } from "./provided";
import { readStoredText, writeStoredText } from "./stored-text";

const STORAGE_KEY = "tarnivex.language";

/** One catalog for each language except English. Only the current one is loaded. */
const CATALOGS = import.meta.glob<Catalog>("../../locales/*.json", { import: "default" });

export function readLanguagePreference(): LanguagePreference {
  const stored = readStoredText(STORAGE_KEY);
  return isLocaleCode(stored) ? stored : "system";
}

export const writeLanguagePreference = (preference: LanguagePreference): void =>
  writeStoredText(STORAGE_KEY, preference);

export const systemLocales = (): readonly string[] => navigator.languages ?? [navigator.language];

export const getActiveLocale = (): string => i18n.language;

let wanted: LocaleCode;

export async function showLocale(locale: LocaleCode): Promise<void> {
  wanted = locale;
  const readCatalog = CATALOGS[`../../locales/${locale}.json`];
  if (readCatalog && !i18n.hasCatalog(locale)) {
    i18n.addCatalog(locale, await readCatalog());
  }
  // The user may have chosen another language while this one was loading.
  if (wanted === locale && i18n.language !== locale) {
    i18n.changeLanguage(locale);
  }
  document.documentElement.lang = i18n.language;
}

/** Resolves when the interface is shown in the language. */
export const applyLanguagePreference = (preference: LanguagePreference): Promise<void> =>
  showLocale(resolveLocale(preference, systemLocales()));

/** The main process shows a few texts itself and stores the language for the next start. */
export function syncMainLanguage(preference: LanguagePreference): void {
  // Refused while offline. The next start sends it again.
  window.app?.setLanguage?.(resolveLocale(preference, systemLocales())).catch(() => {});
}

function showLanguage(preference: LanguagePreference): Promise<void> {
  syncMainLanguage(preference);
  // If the catalog can't be loaded, the language stays as it is.
  return applyLanguagePreference(preference).catch(() => {});
}

interface Language {
  preference: LanguagePreference;
  /** Resolves when the interface is shown in the language. */
  setPreference: (next: LanguagePreference) => Promise<void>;
}

export const [LanguageContext, useLanguage] = provided<Language>("useLanguage", "LanguageRootProvider");

export function LanguageRootProvider({ children }: { children: ReactNode }) {
  const [preference, setState] = useState(readLanguagePreference);
  useEffect(() => void showLanguage(readLanguagePreference()), []);

  const language = useMemo(
    () => ({
      preference,
      setPreference(next: LanguagePreference) {
        writeLanguagePreference(next);
        setState(next);
        return showLanguage(next);
      },
    }),
    [preference],
  );
  return <LanguageContext value={language}>{children}</LanguageContext>;
}
