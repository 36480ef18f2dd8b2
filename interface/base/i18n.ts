import { createI18n } from "@shared/i18n/create-i18n";
import { initReactI18next } from "react-i18next";

export { useTranslation } from "react-i18next";

export const i18n = createI18n("en");
initReactI18next.init(i18n);

/** For texts made outside components; they come in the language active at that moment. */
export const t = i18n.t;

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

/** A copy of a table in which the texts that people read are translated. */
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
