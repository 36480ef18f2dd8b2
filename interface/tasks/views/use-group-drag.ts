import { msg } from "@shared/i18n/msg";
import { type DragEvent, useEffect, useState } from "react";
import { MOTION_LARGE_MS } from "../../base/motion";
import type { Write } from "../../kit/use-write";
import type { TaskGroupBy, TaskListGroup } from "../model/grouping";
import { resolveMultiDragTaskIds } from "../model/multi-drag";
import { useTasksBulkSelectionContext } from "../page/bulk/context";
import { useTasks } from "../store/context";

const NONE: readonly string[] = [];

export type TaskGroupDrag = ReturnType<typeof useTaskGroupDrag>;

/** A drop within the same group changes the order, which the list handles. */
export const shouldIgnoreColumnDrop = (groupDrag: boolean, dragId: string | null, group: TaskListGroup): boolean =>
  !groupDrag || dragId === null || group.tasks.some(({ id }) => id === dragId);

/** Moves dragged tasks to the group or column on which they are dropped. */
export function useTaskGroupDrag(groupBy: TaskGroupBy, now: Date, write: Write) {
  const { dragId, setDragId, moveTaskToGroup } = useTasks();
  const { selectedIds } = useTasksBulkSelectionContext().selection;
  const [dropTargetKey, setDropTargetKey] = useState<string | null>(null);
  const [settlingTaskIds, setSettlingTaskIds] = useState(NONE);
  const enabled = groupBy !== "none";
  const active = enabled && dragId !== null;
  if (!active && dropTargetKey !== null) {
    setDropTargetKey(null);
  }

  useEffect(() => {
    if (settlingTaskIds !== NONE) {
      const timer = setTimeout(() => setSettlingTaskIds(NONE), MOTION_LARGE_MS);
      return () => clearTimeout(timer);
    }
  }, [settlingTaskIds]);
  // The view may be unmounted during a drag, but the store stays.
  useEffect(() => () => setDragId(null), [setDragId]);

  const handlersFor = (group: TaskListGroup) => ({
    onDragOverCapture(event: DragEvent) {
      if (active) {
        event.preventDefault();
        event.dataTransfer.dropEffect = "move";
        setDropTargetKey(group.key);
      }
    },
    onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
      if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) {
        setDropTargetKey((key) => (key === group.key ? null : key));
      }
    },
    onDropCapture(event: DragEvent) {
      if (dragId === null || shouldIgnoreColumnDrop(enabled, dragId, group)) {
        return;
      }
      event.preventDefault();
      event.stopPropagation();
      const ids = resolveMultiDragTaskIds(dragId, selectedIds);
      setSettlingTaskIds(ids);
      void write(() => Promise.all(ids.map((id) => moveTaskToGroup(id, groupBy, group.key, now))), {
        failed: msg("Could not move task"),
      });
      setDragId(null);
    },
  });

  return { enabled, active, dropTargetKey, settlingTaskIds, handlersFor };
}
