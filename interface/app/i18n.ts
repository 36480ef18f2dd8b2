import { createInstance, type i18n as I18n } from "i18next";
import { initReactI18next } from "react-i18next";

export { useTranslation } from "react-i18next";

/** Texts are looked up by their English source, dots and colons included. */
export const i18n: I18n = createInstance();

void i18n.use(initReactI18next).init({
  lng: "en",
  fallbackLng: "en",
  resources: {},
  keySeparator: false,
  nsSeparator: false,
  returnEmptyString: false,
  interpolation: { escapeValue: false },
  initAsync: false,
});

/** For texts made outside components; they come in the language active at that moment. */
export const t = i18n.t;
