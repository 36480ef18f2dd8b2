/** The English texts in the code are the keys of all catalogs, so English has no catalog. */
export const SOURCE_LOCALE = "en";

/** The interface's languages, in the order in which the picker lists them. */
export const SUPPORTED_LOCALES = [
  { code: "en", nativeName: "English", englishName: "English" },
  { code: "es", nativeName: "Español", englishName: "Spanish" },
  { code: "fr", nativeName: "Français", englishName: "French" },
  { code: "de", nativeName: "Deutsch", englishName: "German" },
  { code: "pt", nativeName: "Português (Brasil)", englishName: "Brazilian Portuguese" },
  { code: "it", nativeName: "Italiano", englishName: "Italian" },
  { code: "nl", nativeName: "Nederlands", englishName: "Dutch" },
  { code: "ja", nativeName: "日本語", englishName: "Japanese" },
  { code: "ko", nativeName: "한국어", englishName: "Korean" },
  { code: "zh", nativeName: "简体中文", englishName: "Simplified Chinese" },
  { code: "ru", nativeName: "Русский", englishName: "Russian" },
  { code: "tr", nativeName: "Türkçe", englishName: "Turkish" },
  { code: "pl", nativeName: "Polski", englishName: "Polish" },
] as const;

export type LocaleCode = (typeof SUPPORTED_LOCALES)[number]["code"];
export type LanguagePreference = LocaleCode | "system";

export const isLocaleCode = (value: unknown): value is LocaleCode =>
  SUPPORTED_LOCALES.some(({ code }) => code === value);

/** Traditional Chinese must not fall back to the catalog for Simplified Chinese. */
const TRADITIONAL_CHINESE = /^zh(?=[-_]).*(hant|[-_](tw|hk|mo)\b)/;

/** Finds the supported language for a system's language tag, such as "de-AT" or "pt_BR". */
export function matchLocale(tag: string | null | undefined): LocaleCode | null {
  const lowered = tag?.toLowerCase() ?? "";
  const base = lowered.split(/[-_]/, 1)[0];
  return isLocaleCode(base) && !TRADITIONAL_CHINESE.test(lowered) ? base : null;
}

export function resolveLocale(preference: LanguagePreference, systemLocales: readonly string[]): LocaleCode {
  if (preference !== "system") {
    return preference;
  }
  for (const tag of systemLocales) {
    const match = matchLocale(tag);
    if (match !== null) {
      return match;
    }
  }
  return SOURCE_LOCALE;
}
