import { useMemo, useSyncExternalStore } from "react";
import { registerClearableCache } from "../../data/client-caches";

type Writes<Item> = readonly { fields: Partial<Item> }[];

const layOver = <Item>(item: Item, pending: Writes<Item> = []): Item =>
  Object.assign({}, item, ...pending.map(({ fields }) => fields));

/**
 * Changes that are being sent, applied to the stored records. A control shows its change at once, and the next change
 * builds on it. A field's entry is removed when its latest write has ended. Pass `keyOf` if a record's id changes once
 * it is created on the service.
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
    /** The record with all changes so far. For event handlers, which may run twice before the next render. */
    latest: (item: Item): Item => layOver(item, writesOf(item.id)),

    subscribe,
    writesOf,

    async write<Answer>(id: string, fields: Partial<Item>, send: () => Promise<Answer>): Promise<Answer> {
      const own = { fields: { ...fields } };
      set(id, [...(writesOf(id) ?? []), own]);
      try {
        const answer = await send();
        // Earlier writes that are still running no longer decide about these fields.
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

/** The record with all changes that are being sent. */
export function usePendingFields<Item extends { id: string }>(
  pending: ReturnType<typeof createPendingFields<Item>>,
  item: Item,
): Item {
  const writes = useSyncExternalStore(pending.subscribe, () => pending.writesOf(item.id));
  return useMemo(() => (writes ? layOver(item, writes) : item), [item, writes]);
}
