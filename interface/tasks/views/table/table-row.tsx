import type { Task } from "@shared/productivity/tasks";
import { memo, useId } from "react";
import { t } from "../../../base/i18n";
import { Chip } from "../../../kit/chip";
import { classNames } from "../../../kit/class-names";
import { activateOnEnterOrSpace, RowButton, rowPartId } from "../../../kit/rows/row-button";
import { RowTitleContext } from "../../../kit/rows/row-title";
import { handleTaskSurfaceActivate, shouldShowTaskSelectionCheckbox } from "../../model/activation";
import { buildTaskRowDueClassName } from "../../model/row-rules";
import { TaskAssigneeAvatar, TaskCategoryChip, TaskDoneText, TaskSelectionCheckbox } from "../row/pieces";
import { TeamTaskPriorityFlag } from "../row/task-marks";
import { RowCheck } from "../row/task-row";
import type { TaskSurface } from "../use-task-surface";

interface TasksTableRowProps {
  task: Task;
  surface: TaskSurface;
  columns: string;
  showAssignee: boolean;
  /** True if the task is open in the panel. */
  selected: boolean;
  bulkSelectionActive: boolean;
  bulkSelected: boolean;
}

export const TasksTableRow = memo(function TasksTableRow(props: TasksTableRowProps) {
  const { task, surface, columns, showAssignee, selected, bulkSelectionActive, bulkSelected } = props;
  const { model, onOpen, onContextMenu, onBulkPointerSelect, onBulkCheckboxToggle } = surface.propsOf(task);
  const titleId = useId();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keyboard users have its button
    <div
      className={classNames(
        "tm-row tasks-table__row",
        model.done && "tm-row--done",
        (selected || bulkSelected) && "tm-row--selected",
      )}
      style={{ gridTemplateColumns: columns }}
      data-task-id={task.id}
      tabIndex={-1}
      onClick={(event) => handleTaskSurfaceActivate(event, bulkSelectionActive, onBulkPointerSelect, onOpen)}
      onKeyDown={activateOnEnterOrSpace(onOpen)}
      onContextMenu={onContextMenu}
    >
      <RowButton
        labelledBy={titleId}
        isOpen={selected}
        says={{ selected: bulkSelected, done: model.done, due: Boolean(model.dueDisplay) }}
        onKeyDown={activateOnEnterOrSpace(onOpen)}
      />
      {model.done && <TaskDoneText titleId={titleId} />}
      {shouldShowTaskSelectionCheckbox(bulkSelectionActive, onBulkCheckboxToggle) && (
        <TaskSelectionCheckbox
          title={model.title}
          titleId={titleId}
          bulkSelected={bulkSelected}
          onBulkCheckboxToggle={onBulkCheckboxToggle}
        />
      )}
      <span className="tasks-table__title">
        <RowTitleContext value={titleId}>
          <RowCheck model={model} checkShape="circle" onToggle={() => surface.toggle(task)} />
        </RowTitleContext>
        <span id={titleId} className="tm-row__title clip">
          {model.title}
        </span>
      </span>
      <span className="tasks-table__cell">
        <TeamTaskPriorityFlag priority={model.priority} />
      </span>
      <span className="tasks-table__cell">
        <Chip color={task.status === "todo" ? undefined : model.statusColor}>{t(model.statusLabel)}</Chip>
      </span>
      <span className="tasks-table__cell">
        <TaskCategoryChip model={model} />
      </span>
      <span className="tasks-table__cell">
        {model.dueDisplay && (
          <span
            id={rowPartId(titleId, "due")}
            className={buildTaskRowDueClassName(model.done ? "default" : model.dueTone)}
            title={model.dueTitle ?? undefined}
          >
            {model.dueDisplay}
          </span>
        )}
      </span>
      {showAssignee && (
        <span className="tasks-table__cell">
          <TaskAssigneeAvatar assigneeId={task.assigneeId} model={model} />
        </span>
      )}
    </div>
  );
});
