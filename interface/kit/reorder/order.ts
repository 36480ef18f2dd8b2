/**
 * The ids after a move: the one at `from` then stands at `to`, counted after the move.
 * A block of two or more moves as one, to after what else is among the first `to` ids.
 */
export function reorderOrderedIds(
  ids: readonly string[],
  from: number,
  to: number,
  block: readonly string[] = [],
): readonly string[] {
  const moved = ids[from];
  if (from === to || moved === undefined) {
    return ids;
  }
  if (block.length < 2) {
    return ids.toSpliced(from, 1).toSpliced(to, 0, moved);
  }
  const moving = new Set(block);
  const others = ids.filter((id) => !moving.has(id));
  const before = ids.slice(0, to).filter((id) => !moving.has(id)).length;
  return others.toSpliced(before, 0, ...block);
}

/** As a drop shows it: a block that moves down goes behind the row after which it was dropped. */
export const reorderAfterDrop = (ids: readonly string[], from: number, to: number, block: readonly string[]) =>
  reorderOrderedIds(ids, from, block.length > 1 && from < to ? to + 1 : to, block);

/** The records in the order of the ids. What the ids don't know yet stands at the end. */
export function inOrder<Item>(items: readonly Item[], getId: (item: Item) => string, ids: readonly string[]): Item[] {
  const place = new Map(ids.map((id, index) => [id, index]));
  const placeOf = (item: Item) => place.get(getId(item)) ?? ids.length;
  return items.toSorted((a, b) => placeOf(a) - placeOf(b));
}
