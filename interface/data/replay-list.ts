/** An item of a list. A text, such as a tag or somebody's id, is its own id. */
type Item = string | { id: string };

const idOf = (item: Item): string => (typeof item === "string" ? item : item.id);
const byId = <Entry extends Item>(list: readonly Entry[]) => new Map(list.map((item) => [idOf(item), item]));

/**
 * Does to `stored` what the user did when they turned `seen` into `edited`. For lists that the service only takes as a
 * whole: what others have added, removed or changed in the meantime stays.
 */
export function replayListEdit<Entry extends Item>(
  seen: readonly Entry[],
  edited: readonly Entry[],
  stored: readonly Entry[],
): Entry[] {
  const before = byId(seen);
  const after = byId(edited);
  const result = byId(stored);
  for (const id of before.keys()) {
    if (!after.has(id)) {
      result.delete(id);
    }
  }
  for (const [id, item] of after) {
    const old = before.get(id);
    const current = result.get(id);
    if (old === undefined) {
      result.set(id, item);
    } else if (current !== undefined) {
      result.set(id, withChanges(old, item, current));
    }
  }

  const isKept = (id: string) => result.has(id);
  const ownOrder = [...after.keys()].filter(isKept);
  const storedOrder = stored.map(idOf).filter(isKept);
  const seenOrder = [...before.keys()].filter((id) => after.has(id));
  const isMoved = [...after.keys()].filter((id) => before.has(id)).some((id, index) => id !== seenOrder[index]);
  const order = isMoved ? weave(ownOrder, storedOrder) : weave(storedOrder, ownOrder);
  return order.flatMap((id) => result.get(id) ?? []);
}

/** Takes over the fields in which `item` differs from `old`. */
function withChanges<Entry extends Item>(old: Entry, item: Entry, current: Entry): Entry {
  if (typeof current === "string") {
    return current;
  }
  const fields = new Map(Object.entries(old));
  const changed = Object.entries(item).filter(([field, value]) => value !== fields.get(field));
  return Object.assign({}, current, Object.fromEntries(changed));
}

/** Adds the ids that `order` lacks, each in front of the one that follows it in `other`. */
function weave(order: readonly string[], other: readonly string[]): string[] {
  const woven = [...order];
  for (const [index, id] of [...other.entries()].reverse()) {
    const next = other[index + 1];
    if (!woven.includes(id)) {
      woven.splice(next === undefined ? woven.length : woven.indexOf(next), 0, id);
    }
  }
  return woven;
}
