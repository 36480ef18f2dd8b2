/**
 * Moves the id at `from` to index `to`, counted after the move. With two or more ids in `block`, they all move, to
 * behind the others among the first `to` ids.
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

/** The order as the drop showed it: a block that moves down ends up behind the row it was dropped on. */
export const reorderAfterDrop = (ids: readonly string[], from: number, to: number, block: readonly string[]) =>
  reorderOrderedIds(ids, from, block.length > 1 && from < to ? to + 1 : to, block);

/** Sorts records by a list of ids. Records that aren't in it come last. */
export function inOrder<Item>(items: readonly Item[], getId: (item: Item) => string, ids: readonly string[]): Item[] {
  const place = new Map(ids.map((id, index) => [id, index]));
  const placeOf = (item: Item) => place.get(getId(item)) ?? ids.length;
  return items.toSorted((a, b) => placeOf(a) - placeOf(b));
}
