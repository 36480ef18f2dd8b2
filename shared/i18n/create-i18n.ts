import type { LocaleCode } from "./locales";

/** Translations by their English text. */
export type Catalog = Readonly<Record<string, string>>;

const PLACE = /\{\{(\w+)\}\}/g;

/** A direction mark in a name would also reverse the words after the name. */
const withoutDirectionMarks = (value: string) => value.replace(/\p{Bidi_Control}/gu, "");

/**
 * The English text itself is the key. It is also the result if a language has no translation. The value `context` tells
 * apart the meanings of a text: `t("Open", { context: "tasks" })` has the key "Open_tasks". A language may have another
 * text for a `count` of 0, with the key "{{count}} members_zero".
 */
export function createI18n(locale: LocaleCode, given: Partial<Record<LocaleCode, Catalog>> = {}) {
  const catalogs = new Map<string, Catalog>(Object.entries(given));
  const listeners = new Set<() => void>();
  let language = locale;
  const find = (text: string) => {
    const catalog = catalogs.get(language);
    return catalog && Object.hasOwn(catalog, text) ? catalog[text] : undefined;
  };
  return {
    get language() {
      return language;
    },
    t(text: string, values?: Readonly<Record<string, unknown>>): string {
      const meaning = values?.context ?? (String(values?.count) === "0" && "zero");
      const ownMeaning = meaning ? find(`${text}_${meaning}`) : undefined;
      const translated = ownMeaning || find(text) || text;
      const fill = (_: string, name: string) => withoutDirectionMarks(String(values?.[name] ?? ""));
      return values ? translated.replace(PLACE, fill) : translated;
    },
    exists: (text: string): boolean => Boolean(find(text)),
    changeLanguage(next: LocaleCode): void {
      language = next;
      for (const tell of listeners) {
        tell();
      }
    },
    hasCatalog: (of: LocaleCode): boolean => catalogs.has(of),
    addCatalog: (of: LocaleCode, catalog: Catalog): void => void catalogs.set(of, catalog),
    /** Calls `listener` after each change of the language. */
    watch: (listener: () => void): void => void listeners.add(listener),
  };
}
