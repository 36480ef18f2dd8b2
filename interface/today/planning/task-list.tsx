import type { Task } from "@shared/productivity/tasks";
import { type ComponentType, memo, useId } from "react";
import { Chip } from "../../kit/chip";
import { classNames } from "../../kit/class-names";
import { activateOnEnterOrSpace } from "../../kit/rows/row-button";
import { RowTitleContext } from "../../kit/rows/row-title";
import { WindowedList } from "../../kit/rows/windowed-list";
import { getItemId } from "../../personal/library/items";
import { resolveTaskCategoryDisplay, type TaskCategoryDisplay } from "../../tasks/model/categories";
import { useOpenTaskPanel } from "../../tasks/page/panel-url";
import { useTasks } from "../../tasks/store/context";
import { TaskCategoryChip } from "../../tasks/views/row/pieces";
import { useDay } from "../home/day/providers";
import { isDone } from "../home/day/selection";
import { formatEstimate } from "./figures";
import { RitualTaskCheck } from "./task-check";
import type { RitualTaskActions } from "./use-task-actions";

export interface RitualCellProps extends Omit<RitualTaskActions, "busyIds"> {
  task: Task;
  now: Date;
  busy: boolean;
}

/** Components instead of elements, so that only changed rows are drawn again. */
interface Cells {
  due?: ComponentType<RitualCellProps>;
  buttons?: ComponentType<RitualCellProps>;
}

interface RitualTaskListProps extends Cells {
  tasks: readonly Task[];
  actions: RitualTaskActions;
}

export function RitualTaskList({ tasks, actions: { busyIds, ...actions }, ...cells }: RitualTaskListProps) {
  const { selectedId, categories } = useTasks();
  const { now } = useDay();
  const openPanel = useOpenTaskPanel();
  return (
    <WindowedList
      items={tasks}
      getId={getItemId}
      keptId={selectedId}
      renderItem={(task) => (
        <RitualTaskRow
          {...actions}
          {...cells}
          task={task}
          now={now}
          busy={busyIds.has(task.id)}
          selected={task.id === selectedId}
          categories={categories}
          onOpen={openPanel}
        />
      )}
    />
  );
}

interface RitualTaskRowProps extends RitualCellProps, Cells {
  selected: boolean;
  categories: readonly TaskCategoryDisplay[];
  onOpen: (taskId: string) => void;
}

const RitualTaskRow = memo(function RitualTaskRow(props: RitualTaskRowProps) {
  const { due: Due, buttons: Buttons, selected, categories, onOpen, ...cell } = props;
  const { task, busy, toggleDone } = cell;
  const { name, color } = resolveTaskCategoryDisplay(task, categories);
  const open = () => onOpen(task.id);
  const titleId = useId();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the row only gets the focus through the panel's shortcuts
    <div
      className={classNames("rd-row ritual-row", isDone(task) && "rd-row--done", selected && "rd-row--selected")}
      data-task-id={task.id}
      tabIndex={-1}
      onKeyDown={(event) => event.ctrlKey || event.metaKey || activateOnEnterOrSpace(open)(event)}
    >
      <RitualTaskCheck task={task} busy={busy} onToggle={toggleDone} />
      <button type="button" className="rd-row__title" data-opens onClick={open}>
        <span id={titleId}>{task.title}</span>
      </button>
      <span className="ritual-row__meta">
        {Due && <Due {...cell} />}
        {task.estimateHours ? <Chip>{formatEstimate(task.estimateHours)}</Chip> : null}
        <TaskCategoryChip model={{ categoryName: name, catColor: color }} />
        {Buttons && (
          <span className="ritual-row__actions">
            <RowTitleContext value={titleId}>
              <Buttons {...cell} />
            </RowTitleContext>
          </span>
        )}
      </span>
    </div>
  );
});
