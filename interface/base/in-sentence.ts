import { i18n } from "./i18n";

/** A translated label as it stands inside a sentence. German nouns keep their capital letter there. */
export const inSentence = (label: string): string => (i18n.language === "de" ? label : label.toLowerCase());
