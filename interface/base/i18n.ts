import { createI18n } from "@shared/i18n/create-i18n";
import { useSyncExternalStore } from "react";
import { createBus } from "./bus";

export const i18n = createI18n("en");

type Translate = (text: string, values?: Record<string, unknown>) => string;

/**
 * Remembers translated texts. Every row of a list needs the same ones, and looking them up took a sixth of the time to
 * draw a list.
 */
function createTranslation(): { t: Translate; language: string } {
  const known = new Map<string, string>();
  const lookUp: Translate = (text, values) => {
    const translated = i18n.t(text, values);
    if (!COMPILED_FOR_PACKAGING) {
      globalThis.window?.noteText?.(text, translated);
    }
    return translated;
  };
  const translate: Translate = (text, values) => {
    if (values) {
      return lookUp(text, values);
    }
    const translated = known.get(text) ?? lookUp(text);
    known.set(text, translated);
    return translated;
  };
  return { t: translate, language: i18n.language };
}

let translation = createTranslation();
const changes = createBus();
i18n.watch(() => {
  translation = createTranslation();
  changes.notify();
});
const currentTranslation = () => translation;

/** Draws its component again when the language changes. `t` is then a new function. */
export const useTranslation = () => useSyncExternalStore(changes.subscribe, currentTranslation);

/** For texts outside of components. They are translated into the current language when this is called. */
export const t: Translate = (text, values) => translation.t(text, values);

const LABEL_KEYS = new Set([
  "label",
  "title",
  "description",
  "hint",
  "tooltip",
  "subtitle",
  "heading",
  "caption",
  "placeholder",
]);

const isPlainData = (value: unknown): value is object =>
  typeof value === "object" &&
  value !== null &&
  !("$$typeof" in value) &&
  [Object.prototype, null].includes(Object.getPrototypeOf(value));

/** A copy of a table in which the texts for users are translated. */
export function translateLabels<Table>(value: Table, translate: (text: string) => string): Table;
export function translateLabels(value: unknown, translate: (text: string) => string): unknown {
  if (Array.isArray(value)) {
    return value.map((element) => translateLabels(element, translate));
  }
  if (!isPlainData(value)) {
    return value;
  }
  return Object.fromEntries(
    Object.entries(value).map(([key, field]) => [
      key,
      typeof field === "string" && LABEL_KEYS.has(key) ? translate(field) : translateLabels(field, translate),
    ]),
  );
}
