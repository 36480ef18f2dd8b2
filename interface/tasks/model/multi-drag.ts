const dragsSelection = (draggedId: string, selectedIds: ReadonlySet<string>) =>
  selectedIds.size > 1 && selectedIds.has(draggedId);

/** The tasks that move together within a list: the selected ones in it, in the list's order. */
export function resolveDragTaskIdsInList(
  orderedIds: readonly string[],
  draggedId: string,
  selectedIds: ReadonlySet<string>,
): string[] {
  const moving = dragsSelection(draggedId, selectedIds) ? selectedIds : new Set([draggedId]);
  return orderedIds.filter((id) => moving.has(id));
}

/** The tasks that move together to another group: all selected ones, in the order in which they were selected. */
export const resolveMultiDragTaskIds = (draggedId: string, selectedIds: ReadonlySet<string>): string[] =>
  dragsSelection(draggedId, selectedIds) ? [...selectedIds] : [draggedId];
