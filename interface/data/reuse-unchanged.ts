/** Returns the old object if a reload has not changed its content. */
export const keepIfSame = <Value>(held: Value | undefined, read: Value): Value =>
  held !== undefined && JSON.stringify(held) === JSON.stringify(read) ? held : read;

/**
 * Replaces records that a reload has not changed with the old objects, so that their rows aren't drawn again. Returns
 * the old list if nothing has changed.
 */
export function reuseUnchanged<Item>(
  read: readonly Item[],
  held: readonly Item[] = [],
  getId: (item: Item) => string,
): readonly Item[] {
  const heldById = new Map(held.map((item) => [getId(item), item]));
  const list = read.map((item) => keepIfSame(heldById.get(getId(item)), item));
  return held.length === list.length && list.every((item, index) => item === held[index]) ? held : list;
}
