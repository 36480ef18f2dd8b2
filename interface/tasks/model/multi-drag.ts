const dragsSelection = (draggedId: string, selectedIds: ReadonlySet<string>) =>
  selectedIds.size > 1 && selectedIds.has(draggedId);

/** What moves together inside one list: only what is in it, in its order. */
export function resolveDragTaskIdsInList(
  orderedIds: readonly string[],
  draggedId: string,
  selectedIds: ReadonlySet<string>,
): string[] {
  const moving = dragsSelection(draggedId, selectedIds) ? selectedIds : new Set([draggedId]);
  return orderedIds.filter((id) => moving.has(id));
}

/** What moves together to another group: the whole selection, in the order in which it was made. */
export const resolveMultiDragTaskIds = (draggedId: string, selectedIds: ReadonlySet<string>): string[] =>
  dragsSelection(draggedId, selectedIds) ? [...selectedIds] : [draggedId];
