/** A list of settings panels: a heading stands before the panels it is about. */
export type NavEntry<Item> = { type: "group"; label: string } | { type: "item"; item: Item };

/** A heading goes with the last of its panels. */
export function filterNavEntries<Item>(
  entries: readonly NavEntry<Item>[],
  keep: (item: Item) => boolean,
): NavEntry<Item>[] {
  return entries
    .filter((entry) => entry.type === "group" || keep(entry.item))
    .filter((entry, index, kept) => entry.type === "item" || kept[index + 1]?.type === "item");
}

export const firstItemId = <Id>(entries: readonly NavEntry<{ id: Id }>[]): Id | undefined =>
  entries.find((entry) => entry.type === "item")?.item.id;
