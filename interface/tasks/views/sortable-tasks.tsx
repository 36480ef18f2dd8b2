import type { Task } from "@shared/productivity/tasks";
import type { ReactNode } from "react";
import { SortableGripList } from "../../kit";
import { resolveDragTaskIdsInList } from "../model/multi-drag";
import { useTasksBulkSelectionContext } from "../page/bulk/context";
import { useTasks } from "../store/context";
import type { TaskGroupDrag } from "./use-group-drag";

const idOf = (task: Task) => task.id;

interface SortableTasksProps {
  tasks: readonly Task[];
  /** The first few of them, where not all are shown. */
  shown?: readonly Task[];
  /** Without it tasks stay in their list. */
  groupDrag?: TaskGroupDrag;
  /** False while the rows are sorted by something else. */
  inManualOrder?: boolean;
  windowed: boolean;
  initialRows?: number;
  itemClassName?: string;
  /** Is given the write, and tells of its failure. */
  onReorder: (written: Promise<void>) => Promise<void>;
  children: (task: Task, handle: ReactNode) => ReactNode;
}

/** The rows of a group or the cards of a column: put in order where the store allows it, or dragged to another. */
export function SortableTasks(props: SortableTasksProps) {
  const { tasks, shown = tasks, groupDrag, inManualOrder = true, onReorder, children, ...list } = props;
  const { canReorderList, canDragTask, setDragId, reorderTasks, selectedId } = useTasks();
  const { selectedIds } = useTasksBulkSelectionContext().selection;
  const canReorder = canReorderList && inManualOrder;
  const blockOf = (id: string) => resolveDragTaskIdsInList(tasks.map(idOf), id, selectedIds);
  return (
    <SortableGripList
      {...list}
      items={shown}
      getId={idOf}
      keptId={selectedId}
      canDrag={(task) => (canReorder || Boolean(groupDrag?.enabled)) && canDragTask(task)}
      reorderEnabled={canReorder}
      getCoDragIds={blockOf}
      settlingIds={groupDrag?.settlingTaskIds}
      onItemDragStart={setDragId}
      onItemDragEnd={() => setDragId(null)}
      onReorder={(from, to) => {
        const dragged = tasks[from];
        return dragged && onReorder(reorderTasks(tasks.map(idOf), from, to, blockOf(dragged.id)));
      }}
      renderItem={(task, _index, handle) => children(task, handle)}
    />
  );
}
