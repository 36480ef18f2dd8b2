import { createInstance, type i18n as I18n } from "i18next";
import { type LocaleCode, SOURCE_LOCALE } from "./locales";

/** Translations by their English source text. */
export type Catalog = Readonly<Record<string, string>>;

/** Translates as soon as it is returned. A text is its own key, dots and colons included. */
export function createI18n(locale: LocaleCode, catalogs: Partial<Record<LocaleCode, Catalog>> = {}): I18n {
  const i18n = createInstance();
  void i18n.init({
    lng: locale,
    fallbackLng: SOURCE_LOCALE,
    resources: Object.fromEntries(Object.entries(catalogs).map(([code, translation]) => [code, { translation }])),
    keySeparator: false,
    nsSeparator: false,
    returnEmptyString: false,
    interpolation: { escapeValue: false },
    initAsync: false,
  });
  return i18n;
}
