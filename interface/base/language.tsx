import type { Catalog } from "@shared/i18n/create-i18n";
import { isLocaleCode, type LanguagePreference, type LocaleCode, resolveLocale } from "@shared/i18n/locales";
import { type ReactNode, useEffect, useMemo, useState } from "react";
import { i18n } from "./i18n";
import { provided } from "./provided";
import { readStoredText, writeStoredText } from "./stored-text";

const STORAGE_KEY = "tarnivex.language";

/** One for each language but English. Only the one in use is read. */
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
  if (readCatalog && !i18n.hasResourceBundle(locale, "translation")) {
    i18n.addResourceBundle(locale, "translation", await readCatalog());
  }
  // A later choice may have been read sooner.
  if (wanted === locale && i18n.language !== locale) {
    await i18n.changeLanguage(locale);
  }
  document.documentElement.lang = i18n.language;
}

/** Settles when the language is on screen. */
export const applyLanguagePreference = (preference: LanguagePreference): Promise<void> =>
  showLocale(resolveLocale(preference, systemLocales()));

/** The main process shows a few texts of its own, and remembers the language for the next start. */
export function syncMainLanguage(preference: LanguagePreference): void {
  // Refused while offline. The next start tells it again.
  window.app?.setLanguage?.(resolveLocale(preference, systemLocales())).catch(() => {});
}

function showLanguage(preference: LanguagePreference): Promise<void> {
  syncMainLanguage(preference);
  // What can't be read leaves the language that is shown.
  return applyLanguagePreference(preference).catch(() => {});
}

interface Language {
  preference: LanguagePreference;
  /** Settles when the language is on screen. */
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
