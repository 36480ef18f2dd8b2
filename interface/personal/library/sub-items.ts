import { cutText } from "@shared/common/cut-text";
import { TITLE_MAX_LENGTH } from "@shared/common/limits";
import { replayListEdit } from "../../data/replay-list";

/** A step or milestone while it is edited in a form. New ones already have the id that will be stored. */
export interface SubItemLine {
  id: string;
  title: string;
}

/** A step of a routine, or a milestone of a goal. */
export interface SubItem extends SubItemLine {
  order: number;
}

export const newSubItemLine = (title = ""): SubItemLine => ({ id: crypto.randomUUID(), title });

export const sortByOrder = <Item extends SubItem>(items: readonly Item[]): Item[] =>
  items.toSorted((one, other) => one.order - other.order);

const withOrder = <Item extends SubItemLine>(items: readonly Item[]) =>
  items.map((item, order) => ({ ...item, order }));

export const subItemLines = (items: readonly SubItem[]): SubItemLine[] =>
  sortByOrder(items).map(({ id, title }) => ({ id, title }));

/** The lines with a title, ready to be stored. */
export const filledLines = (lines: readonly SubItemLine[]): SubItem[] =>
  withOrder(
    lines.map(({ id, title }) => ({ id, title: cutText(title.trim(), TITLE_MAX_LENGTH) })).filter(({ title }) => title),
  );

/** Combines the edited lines with the other fields of the stored items. New lines get the fields of `blank`. */
export function mergeSubItems<Rest extends object>(
  existing: readonly (SubItem & Rest)[],
  lines: readonly SubItemLine[],
  blank: Rest,
): (SubItem & Rest)[] {
  const byId = new Map(existing.map((item) => [item.id, item]));
  return filledLines(lines).map((line) => ({ ...blank, ...byId.get(line.id), ...line }));
}

/** Does to the sorted items what the user did in a form between `seen` and `edited`. Others may have changed them. */
export const replayLines = (
  seen: readonly SubItemLine[],
  edited: readonly SubItemLine[],
  stored: readonly SubItem[],
): SubItem[] => replayListEdit(filledLines(seen), filledLines(edited), stored);

export const linesWith = (items: readonly SubItem[], added: SubItemLine): SubItemLine[] =>
  items.some(({ id }) => id === added.id) ? subItemLines(items) : [...subItemLines(items), added];

export const linesWithout = (items: readonly SubItem[], removedId: string): SubItemLine[] =>
  subItemLines(items).filter(({ id }) => id !== removedId);
