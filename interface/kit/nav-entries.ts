/** A list of settings panels. A heading comes before the panels that belong to it. */
export type NavEntry<Item> = { type: "group"; label: string } | { type: "item"; item: Item };

/** Removes headings that have no panels left. */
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
