import { closestTaskElement, resolveFocusedTaskId, useTaskSurfaceKeys } from "../../actions/key-presses";
import { useTasks } from "../../store/context";
import type { TasksBulkSelection } from "./context";

/** Decides what the Delete key deletes outside of the task panel. A focused row outside the selection comes first. */
export function resolveTasksSurfaceDelete(selectedIds: ReadonlySet<string>, focusedId: string | null) {
  if (focusedId && !selectedIds.has(focusedId)) {
    return "focused";
  }
  return selectedIds.size > 0 ? "bulk" : null;
}

/**
 * Only a click focuses a row itself, and keys focus its button. A click that takes a row out of the selection must not
 * make it the one that is deleted, and neither must its checkbox.
 */
const SELECTING = '[data-task-id], [type="checkbox"]';

export function useTasksSurfaceDeleteShortcut({ selection, handleBulkDelete }: TasksBulkSelection): void {
  const { deleteTask } = useTasks();
  useTaskSurfaceKeys((event) => {
    // Ignore repeated events of a held key, which would delete the next row too.
    if ((event.key !== "Delete" && event.key !== "Backspace") || event.repeat) {
      return;
    }
    const { target } = event;
    // The panel deletes its own task, also if nothing is selected or focused here. It also decides for an entry of a
    // calendar or chart, where the selection isn't seen.
    if (!closestTaskElement(target) && target instanceof Element && target.closest(".detail-pane, [data-opens]")) {
      return;
    }
    const isSelecting = selection.isSelectionActive && target instanceof Element && target.matches(SELECTING);
    const focusedId = isSelecting ? null : resolveFocusedTaskId(target);
    const owner = resolveTasksSurfaceDelete(selection.selectedIds, focusedId);
    if (owner === null) {
      return;
    }
    event.preventDefault();
    if (owner === "bulk") {
      handleBulkDelete();
    } else if (focusedId) {
      deleteTask(focusedId);
    }
  });
}
