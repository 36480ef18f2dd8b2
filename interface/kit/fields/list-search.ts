const LIST_SEARCH_THRESHOLD = 8;

/** Short lists are read faster than searched. */
export const shouldShowListSearch = (itemCount: number, searchable?: boolean): boolean =>
  searchable ?? itemCount >= LIST_SEARCH_THRESHOLD;

/** Those with the query in any of their texts. An empty query keeps all. */
export function filterByQuery<Item>(
  items: readonly Item[],
  query: string,
  getValues: (item: Item) => readonly (string | null | undefined)[],
): Item[] {
  const wanted = query.trim().toLowerCase();
  return items.filter((item) => !wanted || getValues(item).some((text) => text?.toLowerCase().includes(wanted)));
}
