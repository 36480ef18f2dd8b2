import type { Task } from "@shared/productivity/tasks";
import { type MouseEvent, useMemo } from "react";
import { classNames } from "../../../kit/class-names";
import { WindowedList } from "../../../kit/rows/windowed-list";
import { TASK_PRIORITIES } from "../../model/constants";
import { DayChart, DayChartBar } from "../chart/day-chart";
import { shareOfDays } from "../geometry";
import {
  buildGanttBar,
  buildGanttRange,
  buildProjectGroups,
  buildRulerCells,
  GANTT_ZOOMS,
  type GanttProjectGroup,
  type GanttRange,
  type GanttZoom,
  zoomTrackMinWidthPx,
} from "./layout";
import "../../../kit/chip.css";

interface RowActions {
  onOpen: (taskId: string) => void;
  onContextMenu: (task: Task, event: MouseEvent<HTMLElement>) => void;
}

interface TasksGanttGridProps extends RowActions {
  scheduled: readonly Task[];
  projectTitleOf: (projectId: string) => string | null;
  zoom: GanttZoom;
  now: Date;
  criticalIds: ReadonlySet<string>;
  selectedId: string | null;
}

/** Headings and tasks are in one list, so that only visible ones are drawn. */
type Line = GanttProjectGroup | Task;
const idOfLine = (line: Line) => ("tasks" in line ? line.key : line.id);

export function TasksGanttGrid(props: TasksGanttGridProps) {
  const { scheduled, projectTitleOf, zoom, now, criticalIds, selectedId, ...actions } = props;
  const range = useMemo(() => buildGanttRange(zoom, now), [zoom, now]);
  const lines = useMemo<readonly Line[]>(() => {
    const groups = buildProjectGroups(scheduled, projectTitleOf);
    return groups.length > 1 ? groups.flatMap((group) => [group, ...group.tasks]) : scheduled;
  }, [scheduled, projectTitleOf]);
  return (
    <DayChart
      days={range.days}
      scale={<Ruler zoom={zoom} range={range} />}
      showWeekends={GANTT_ZOOMS[zoom].showWeekends}
      minTrackWidth={zoomTrackMinWidthPx(zoom)}
    >
      <WindowedList
        items={lines}
        getId={idOfLine}
        renderItem={(line) =>
          "tasks" in line ? (
            <div className="day-chart__row is-placeholder">
              <h2 className="day-chart__name gantt__group">{line.label}</h2>
            </div>
          ) : (
            <TasksGanttRow
              task={line}
              range={range}
              isCritical={criticalIds.has(line.id)}
              selected={line.id === selectedId}
              {...actions}
            />
          )
        }
      />
    </DayChart>
  );
}

const Ruler = ({ zoom, range }: { zoom: GanttZoom; range: GanttRange }) => (
  <div className="gantt__ruler num">
    {buildRulerCells(zoom, range.days).map(({ key, topLabel, bottomLabel, isToday, colSpan }) => (
      <div
        key={key}
        className={classNames("gantt__ruler-cell", isToday && "is-today")}
        style={{ width: shareOfDays(colSpan, range.days.length) }}
      >
        <span>{topLabel}</span>
        <span>{bottomLabel}</span>
      </div>
    ))}
  </div>
);

interface TasksGanttRowProps extends RowActions {
  task: Task;
  range: GanttRange;
  isCritical: boolean;
  selected: boolean;
}

function TasksGanttRow({ task, range, isCritical, selected, onOpen, onContextMenu }: TasksGanttRowProps) {
  const bar = buildGanttBar(task, range);
  return (
    <button
      type="button"
      className={classNames(
        "day-chart__row",
        task.status === "done" && "is-done",
        isCritical && "is-critical",
        selected && "is-selected",
      )}
      aria-current={selected}
      data-opens={task.id}
      onClick={() => onOpen(task.id)}
      onContextMenu={(event) => onContextMenu(task, event)}
    >
      <span className="day-chart__name">
        <i className="ui-dot" style={{ "--dot": TASK_PRIORITIES[task.priority].color }} />
        <span className="clip">{task.title}</span>
      </span>
      <span className="day-chart__track">
        {bar && (
          <DayChartBar
            position={bar.position}
            color={bar.color}
            text={bar.barLabel}
            label={`${task.title}: ${bar.barLabel}`}
          />
        )}
      </span>
    </button>
  );
}
