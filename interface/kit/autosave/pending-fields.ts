import { useMemo, useSyncExternalStore } from "react";
import { registerClearableCache } from "../../data/client-caches";

type Writes<Item> = readonly { fields: Partial<Item> }[];

const layOver = <Item>(item: Item, pending: Writes<Item> = []): Item =>
  Object.assign({}, item, ...pending.map(({ fields }) => fields));

/**
 * Changes that are on their way, laid over the stored records: a control shows its change at once,
 * and the next change builds on it. A field is let go when its latest write is answered, either way.
 * `keyOf` is for records whose id changes when the service has made them.
 */
export function createPendingFields<Item extends { id: string }>(keyOf = (id: string) => id) {
  const writes = new Map<string, Writes<Item>>();
  const writesOf = (id: string) => writes.get(keyOf(id));
  const listeners = new Set<() => void>();
  const subscribe = (listener: () => void) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  };

  function set(id: string, pending: Writes<Item>) {
    if (pending.length > 0) {
      writes.set(keyOf(id), pending);
    } else {
      writes.delete(keyOf(id));
    }
    for (const listener of listeners) {
      listener();
    }
  }
  registerClearableCache(() => writes.clear());

  return {
    /** For a handler, which may run twice before the screen is drawn again. */
    latest: (item: Item): Item => layOver(item, writesOf(item.id)),

    subscribe,
    writesOf,

    async write<Answer>(id: string, fields: Partial<Item>, send: () => Promise<Answer>): Promise<Answer> {
      const own = { fields: { ...fields } };
      set(id, [...(writesOf(id) ?? []), own]);
      try {
        const answer = await send();
        // Older writes that are still out have nothing more to say about these fields.
        const pending = writesOf(id) ?? [];
        for (const older of pending.slice(0, Math.max(0, pending.indexOf(own)))) {
          for (const field in fields) {
            delete older.fields[field];
          }
        }
        return answer;
      } finally {
        set(id, writesOf(id)?.filter((write) => write !== own) ?? []);
      }
    },
  };
}

/** The record as its user has it in mind. */
export function usePendingFields<Item extends { id: string }>(
  pending: ReturnType<typeof createPendingFields<Item>>,
  item: Item,
): Item {
  const writes = useSyncExternalStore(pending.subscribe, () => pending.writesOf(item.id));
  return useMemo(() => (writes ? layOver(item, writes) : item), [item, writes]);
}
