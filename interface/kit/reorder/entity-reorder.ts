import { reorderOrderedIds } from "./order";

interface OrderedRecord {
  id: string;
  position: number;
}

interface EntityReorder<Item extends OrderedRecord> {
  /** As the user saw them. */
  orderedIds: readonly string[];
  fromIndex: number;
  toIndex: number;
  /** Changes the list on screen, at once. */
  setItems: (update: (current: Item[]) => Item[]) => void;
  updatePosition: (id: string, position: number) => Promise<unknown>;
  /** Reads the list anew. */
  refresh: () => unknown;
}

/** Shows the new order at once and writes the changed positions one by one. Fails with the first write that does. */
export async function applyEntityReorder<Item extends OrderedRecord>(reorder: EntityReorder<Item>): Promise<void> {
  const { orderedIds, fromIndex, toIndex, setItems, updatePosition, refresh } = reorder;
  const order = reorderOrderedIds(orderedIds, fromIndex, toIndex);
  if (order.every((id, index) => id === orderedIds[index])) {
    return;
  }
  const positions = new Map(order.map((id, index) => [id, index]));
  let before: Item[] = [];
  setItems((current) => {
    before = current;
    return current.map((item) => {
      const position = positions.get(item.id) ?? item.position;
      return position === item.position ? item : { ...item, position };
    });
  });
  const stored = new Map(before.map((item) => [item.id, item.position]));
  try {
    for (const [id, position] of positions) {
      if (stored.get(id) !== position) {
        await updatePosition(id, position);
      }
    }
  } catch (failure) {
    setItems(() => before);
    // The writes before the failed one stand at the service.
    refresh();
    throw failure;
  }
}
