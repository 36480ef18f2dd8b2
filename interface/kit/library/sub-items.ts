import { cutText } from "@shared/common/cut-text";
import { TITLE_MAX_LENGTH } from "@shared/common/limits";

/** A step or a milestone as a form edits it. One that is new brings the id it will be stored under. */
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

/** The lines that hold a title, as they are stored. */
export const filledLines = (lines: readonly SubItemLine[]): SubItem[] =>
  withOrder(
    lines.map(({ id, title }) => ({ id, title: cutText(title.trim(), TITLE_MAX_LENGTH) })).filter(({ title }) => title),
  );

/** Each line keeps what the item with its id holds beside the title; a new line starts with `blank`. */
export function mergeSubItems<Rest extends object>(
  existing: readonly (SubItem & Rest)[],
  lines: readonly SubItemLine[],
  blank: Rest,
): (SubItem & Rest)[] {
  const byId = new Map(existing.map((item) => [item.id, item]));
  return filledLines(lines).map((line) => ({ ...blank, ...byId.get(line.id), ...line }));
}

export const linesWith = (items: readonly SubItem[], added: SubItemLine): SubItemLine[] =>
  items.some(({ id }) => id === added.id) ? subItemLines(items) : [...subItemLines(items), added];

export const linesWithout = (items: readonly SubItem[], removedId: string): SubItemLine[] =>
  subItemLines(items).filter(({ id }) => id !== removedId);

/** Divides first, so 23 of 40 is 57. */
export const percentDone = (done: number, total: number): number => (total > 0 ? Math.round((done / total) * 100) : 0);
