import { getFormattingLocale } from "../kit/dates/format";

/** A copy in the alphabetical order of the interface's language. */
export function sortByText<Item>(items: readonly Item[], textOf: (item: Item) => string): Item[] {
  const { compare } = new Intl.Collator(getFormattingLocale());
  return items.toSorted((one, other) => compare(textOf(one), textOf(other)));
}
