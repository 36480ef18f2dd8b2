import { resolveFocusedTaskId, useTaskSurfaceKeys } from "../../actions/key-presses";
import { useTasks } from "../../store/context";
import type { TasksBulkSelection } from "./context";

/** Decides what the Delete key deletes. The task panel handles its own. */
export function resolveTasksSurfaceDelete(openId: string | null, selectedCount: number, focusedId: string | null) {
  if (openId) {
    return "detail";
  }
  if (selectedCount > 0) {
    return "bulk";
  }
  return focusedId ? "focused" : null;
}

export function useTasksSurfaceDeleteShortcut({ selection, handleBulkDelete }: TasksBulkSelection): void {
  const { selectedTask, deleteTask } = useTasks();
  useTaskSurfaceKeys((event) => {
    // Ignore repeated events of a held key, which would delete the next row too.
    if ((event.key !== "Delete" && event.key !== "Backspace") || event.repeat) {
      return;
    }
    const focusedId = resolveFocusedTaskId(event.target);
    const owner = resolveTasksSurfaceDelete(selectedTask?.id ?? null, selection.selectedCount, focusedId);
    if (owner === "detail" || owner === null) {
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
