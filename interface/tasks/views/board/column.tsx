import { english, msg } from "@shared/i18n/msg";
import type { Task } from "@shared/productivity/tasks";
import { memo, type ReactNode, useMemo } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { IconButton } from "../../../kit/icon-button";
import { useWrite } from "../../../kit/use-write";
import type { TaskGroupBy, TaskListGroup } from "../../model/grouping";
import { useTasksBulkSelectionContext } from "../../page/bulk/context";
import { useTasksViewDensity } from "../../page/density";
import { useTasks } from "../../store/context";
import { inlineTitleDraftKey, TaskAddRow } from "../add-row";
import { SortableTasks } from "../sortable-tasks";
import type { TaskGroupDrag } from "../use-group-drag";
import type { GroupFocusHandlers } from "../use-kept-group";
import type { TaskSurface } from "../use-task-surface";
import { type BoardCardProps, TaskBoardCard, TeamTaskBoardCard } from "./card";
import { useBoardCardExtras } from "./extras";

const USUAL_CARD_HEIGHT = 73;
const LEAST_COLUMN_WIDTH = 200;

interface TasksBoardColumnProps {
  column: TaskListGroup;
  /** Its place on the board. */
  index: number;
  groupBy: TaskGroupBy;
  surface: TaskSurface;
  groupDrag: TaskGroupDrag;
  focusHandlers: GroupFocusHandlers;
  windowed: boolean;
  onInlineCreate: (title: string) => Promise<void>;
}

export function TasksBoardColumn(props: TasksBoardColumnProps) {
  const { column, groupDrag } = props;
  const { key, label } = column;
  const { t } = useTranslation();
  const store = useTasks();
  const canAdd = store.scopeMeta.canCreate && key !== "done";
  const draftKey = inlineTitleDraftKey(store, key);
  return (
    <section
      {...groupDrag.handlersFor(column)}
      {...props.focusHandlers}
      className={classNames(
        "board__col",
        groupDrag.active && "is-drag-active",
        groupDrag.dropTargetKey === key && "is-over",
      )}
      aria-label={label}
    >
      <header className="board__head">
        <i className="ui-dot" style={{ "--dot": column.color }} />
        <span className="clip">{label}</span>
        <span className="count">{column.tasks.length}</span>
        {canAdd && (
          <IconButton
            icon="plus"
            label={t("Add to {{label}}", { label })}
            onClick={() => store.startCreateInGroup(props.groupBy, key, new Date())}
          />
        )}
      </header>
      <div className="board__cards">
        <TasksBoardColumnCards {...props} />
        {canAdd && <TaskAddRow key={draftKey} draftKey={draftKey} onCreate={props.onInlineCreate} />}
      </div>
    </section>
  );
}

function TasksBoardColumnCards(props: TasksBoardColumnProps) {
  const { index, surface, groupDrag, windowed } = props;
  const { key, tasks } = props.column;
  const { run } = useWrite();
  const { canDragTask, selectedId } = useTasks();
  const { selection } = useTasksBulkSelectionContext();
  const { density } = useTasksViewDensity();
  const { donePreview, onShowMoreDone } = useBoardCardExtras();
  const limit = key === "done" ? donePreview : null;
  const isBesideWindow = index * LEAST_COLUMN_WIDTH > window.innerWidth;
  const shown = useMemo(() => (limit === null ? tasks : tasks.slice(0, limit)), [tasks, limit]);
  return (
    <>
      <SortableTasks
        tasks={tasks}
        shown={shown}
        groupDrag={groupDrag}
        windowed={windowed}
        initialRows={isBesideWindow ? 0 : Math.ceil(window.innerHeight / USUAL_CARD_HEIGHT)}
        // On the card itself, because a dragged copy of it lies outside the view.
        itemClassName={classNames("board__item", density === "compact" && "board__item--compact")}
        onReorder={(written) => run(() => written, { failed: msg("Could not reorder tasks") })}
      >
        {(task, handle) => (
          <ColumnCard
            task={task}
            surface={surface}
            dragHandle={handle}
            mayEdit={canDragTask(task)}
            selected={task.id === selectedId}
            bulkSelectionActive={selection.isSelectionActive}
            bulkSelected={selection.isSelected(task.id)}
            isSettling={groupDrag.settlingTaskIds.includes(task.id)}
          />
        )}
      </SortableTasks>
      {shown.length < tasks.length && (
        <button type="button" className="rd-add" onClick={() => onShowMoreDone?.()}>
          {english(`${tasks.length - shown.length} more`)}
        </button>
      )}
    </>
  );
}

interface ColumnCardProps
  extends Pick<BoardCardProps, "selected" | "bulkSelectionActive" | "bulkSelected" | "isSettling"> {
  task: Task;
  surface: TaskSurface;
  dragHandle: ReactNode;
  mayEdit: boolean;
}

const ColumnCard = memo(function ColumnCard({ task, surface, dragHandle, mayEdit, ...marks }: ColumnCardProps) {
  const card = { ...marks, ...surface.propsOf(task) };
  return surface.isTeam ? (
    <TeamTaskBoardCard {...card} {...surface.teamPropsOf(task)} />
  ) : (
    <TaskBoardCard {...card} dragHandle={dragHandle} onToggleDone={mayEdit ? () => surface.toggle(task) : undefined} />
  );
});
