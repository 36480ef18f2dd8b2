/** Replaces records that a reload has not changed with the old objects, so that their rows aren't drawn again. */
export function reuseUnchanged<Item>(read: readonly Item[], held: readonly Item[] = [], getId: (item: Item) => string) {
  const heldById = new Map(held.map((item) => [getId(item), item]));
  return read.map((item) => {
    const before = heldById.get(getId(item));
    return before && JSON.stringify(before) === JSON.stringify(item) ? before : item;
  });
}
