import { isRecord } from "@shared/common/read-field";
import { t } from "../../base/i18n";

/** For comparing texts of a form: ignores spaces at the ends, and treats null like "". */
export const normalizeFormString = (text: string | null | undefined): string => (text ?? "").trim();

/** Whether two values are stored as the same. Lists and records are compared by their contents. */
export function isSameFormValue(a: unknown, b: unknown): boolean {
  if (isText(a) && isText(b)) {
    return normalizeFormString(a) === normalizeFormString(b);
  }
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((item, index) => isSameFormValue(item, b[index]));
  }
  if (isPlainRecord(a) && isPlainRecord(b)) {
    return Object.keys({ ...a, ...b }).every((key) => isSameFormValue(a[key], b[key]));
  }
  return Object.is(a, b);
}

/** The fields of `next` that would be stored differently. */
export function changedFields<Values extends object>(before: Values, next: Values): Partial<Values> {
  const changed: Partial<Values> = {};
  for (const field in next) {
    if (!isSameFormValue(before[field], next[field])) {
      changed[field] = next[field];
    }
  }
  return changed;
}

/** One of a user's edits: what they saw, and what they made of it. */
export interface FormStep<Values> {
  seen: Values;
  edited: Values;
}

/** The user's edits one by one. All but the last one ended in a save that may have been stored although it failed. */
export const stepsTo = <Values>(maybeStored: readonly Values[], next: Values): FormStep<Values>[] =>
  maybeStored.map((seen, index) => ({ seen, edited: maybeStored[index + 1] ?? next }));

/** Does to a list or record, as it is stored now, what the user did to it in a field. */
export const replayField = <Values, Name extends keyof Values, Stored>(
  steps: readonly FormStep<Values>[],
  field: Name,
  replay: (seen: Values[Name], edited: Values[Name], stored: Stored) => Stored,
  stored: Stored,
): Stored => steps.reduce((current, { seen, edited }) => replay(seen[field], edited[field], current), stored);

/** The fields of `next` that differ from any of the values that may be stored. */
export const changedSince = <Values extends object>(maybeStored: readonly Values[], next: Values): Partial<Values> =>
  Object.assign({}, ...maybeStored.map((before) => changedFields(before, next)));

const isText = (value: unknown) => value === undefined || value === null || typeof value === "string";

const isPlainRecord = (value: unknown): value is Record<string, unknown> =>
  isRecord(value) && Object.getPrototypeOf(value) === Object.prototype;

/** Whether the form of a new item contains anything that closing it would lose. */
export const isCreateFormDirty = (texts: readonly (string | null | undefined)[]): boolean =>
  texts.some((text) => normalizeFormString(text) !== "");

/** Ignores the order. */
export const areFormNumberArraysEqual = (a: readonly number[], b: readonly number[]): boolean =>
  a.length === b.length && a.every((value) => b.includes(value));

export const validateProductivityTitleError = (title: string, entityLabel: string): string | null =>
  normalizeFormString(title) ? null : t("Enter a title for this {{entity}}.", { entity: t(entityLabel) });

/** English in every language. */
export const validateScheduleDays = (days: readonly number[], entityLabel: string): string | null =>
  days.length > 0 ? null : `Pick at least one day for this ${entityLabel}.`;
