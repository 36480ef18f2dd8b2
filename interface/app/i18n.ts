import { createI18n } from "@shared/i18n/create-i18n";
import { initReactI18next } from "react-i18next";

export { useTranslation } from "react-i18next";

export const i18n = createI18n("en");
initReactI18next.init(i18n);

/** For texts made outside components; they come in the language active at that moment. */
export const t = i18n.t;
