import type { Task } from "@shared/productivity/tasks";
import type { ReactNode } from "react";
import { SortableGripList } from "../../kit/reorder/sortable-grip-list";
import { resolveDragTaskIdsInList } from "../model/multi-drag";
import { useTasksBulkSelectionContext } from "../page/bulk/context";
import { useTasks } from "../store/context";
import type { TaskGroupDrag } from "./use-group-drag";

const idOf = (task: Task) => task.id;
const titleOf = (task: Task) => task.title;

interface SortableTasksProps {
  tasks: readonly Task[];
  /** The tasks that are drawn, if not all are shown. */
  shown?: readonly Task[];
  /** If undefined, tasks can't be moved to other groups. */
  groupDrag?: TaskGroupDrag;
  /** False while another order is selected. */
  inManualOrder?: boolean;
  windowed: boolean;
  initialRows?: number;
  kind?: string;
  itemClassName?: string;
  /** Receives the running write and shows its errors. */
  onReorder: (written: Promise<void>) => Promise<unknown>;
  children: (task: Task, handle: ReactNode) => ReactNode;
}

/**
 * The rows of a group, or the cards of a column. They can be reordered if the store allows it, or dragged to another
 * group.
 */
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
      getTitle={titleOf}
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
