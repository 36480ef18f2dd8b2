import { CACHE_MAX_AGE_MS } from "./stale-cache";

interface Dated {
  updatedAt?: string;
}

/** Whether the answer to a write has arrived after a newer version of the record. */
export const isOlder = (answer: Dated, held: Dated): boolean =>
  Date.parse(answer.updatedAt ?? "") < Date.parse(held.updatedAt ?? "");

/**
 * Whether the service has answered a read from a copy that is a moment behind. Later, an older version is taken over,
 * because the service may have restored it or set its clock back.
 */
export const isOldCopy = (read: Dated, held: Dated): boolean =>
  isOlder(read, held) && Date.now() - Date.parse(held.updatedAt ?? "") < CACHE_MAX_AGE_MS;

/** Returns the old object if a reload has not changed its content. */
export const keepIfSame = <Value>(held: Value | undefined, read: Value): Value =>
  held !== undefined && JSON.stringify(held) === JSON.stringify(read) ? held : read;

/**
 * Replaces records that a reload has not changed with the known objects, so that their rows aren't drawn again. Also keeps
 * a known record if the reload contains an old copy of it. Returns the known list if nothing has changed.
 */
export function reuseUnchanged<Item extends object>(
  read: readonly Item[],
  held: readonly Item[] = [],
  getId: (item: Item) => string,
): readonly Item[] {
  const heldById = new Map(held.map((item) => [getId(item), item]));
  const list = read.map((item) => {
    const known = heldById.get(getId(item));
    return known && isOldCopy(item, known) ? known : keepIfSame(known, item);
  });
  return held.length === list.length && list.every((item, index) => item === held[index]) ? held : list;
}
