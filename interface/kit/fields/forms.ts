import { t } from "../../base/i18n";

/** As two texts of a form are compared: blanks around them and nothing at all are the same. */
export const normalizeFormString = (text: string | null | undefined): string => (text ?? "").trim();

/** Whether a new thing's form holds anything that would be lost. */
export const isCreateFormDirty = (texts: readonly (string | null | undefined)[]): boolean =>
  texts.some((text) => normalizeFormString(text) !== "");

/** In any order. */
export const areFormNumberArraysEqual = (a: readonly number[], b: readonly number[]): boolean =>
  a.length === b.length && a.every((value) => b.includes(value));

export const validateProductivityTitleError = (title: string, entityLabel: string): string | null =>
  normalizeFormString(title) ? null : t("Enter a title for this {{entity}}.", { entity: t(entityLabel) });
