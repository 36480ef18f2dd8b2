import type { Task } from "@shared/productivity/tasks";
import { useMemo, useRef } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { VIRTUALIZE_THRESHOLD } from "../../../kit/rows/use-row-window";
import { WindowedList } from "../../../kit/rows/windowed-list";
import { DayChart } from "../chart/day-chart";
import { resolveTodayMarkerLeft, shareOfDays } from "../geometry";
import { TimelineArrows } from "./arrow-layer";
import { arrowsAmong, buildDependencyPaths, type TimelineEdge } from "./arrows";
import { TimelineChartRow } from "./chart-row";
import { buildScaleMarks, dayAtRatio, type TimelineRange, type TimelineZoom } from "./range";
import { buildRows, byFirstDay, type TimelineDragMode, type TimelineRow, withDragPreview } from "./rows";
import { useTimelineBarDrag } from "./use-bar-drag";

interface ProjectTimelineChartProps {
  tasks: readonly Task[];
  range: TimelineRange;
  zoom: TimelineZoom;
  barColor: (task: Task) => string;
  canMove: (task: Task) => boolean;
  /** The arrows to draw. */
  dependencies: readonly TimelineEdge[];
  conflictIds: ReadonlySet<string>;
  selectedId: string | null;
  onOpenTask: (taskId: string) => void;
  onMove: (task: Task, mode: TimelineDragMode, deltaDays: number) => void;
  /** Set while a task is being dragged from the tray. */
  onDropOnDay?: (day: string) => void;
}

const idOfRow = (row: TimelineRow) => row.task.id;

export function ProjectTimelineChart(props: ProjectTimelineChartProps) {
  const { tasks, range, zoom, barColor, canMove, selectedId, onOpenTask, onMove, onDropOnDay } = props;
  const { dependencies, conflictIds } = props;
  const chartRef = useRef<HTMLDivElement>(null);
  const { preview, start, handlers } = useTimelineBarDrag({
    chartRef,
    days: range.days,
    onClick: onOpenTask,
    onCommit({ taskId, mode, deltaDays }) {
      const task = tasks.find(({ id }) => id === taskId);
      if (task) {
        onMove(task, mode, deltaDays);
      }
    },
  });

  const resting = useMemo(() => buildRows(tasks, range), [tasks, range]);
  const rows = useMemo(() => {
    const shown = preview ? withDragPreview(resting, range, preview) : resting;
    // In a long list, the dragged row could otherwise move out of view.
    return preview && shown.length <= VIRTUALIZE_THRESHOLD ? shown.sort(byFirstDay) : shown;
  }, [resting, range, preview]);
  const arrows = useMemo(
    () => (dependencies.length > 0 ? buildDependencyPaths(rows, dependencies) : []),
    [rows, dependencies],
  );

  return (
    <DayChart
      className={classNames("pj-tl", onDropOnDay && "is-drop-target")}
      days={range.cells}
      scale={
        <div ref={chartRef} className="pj-tl__chart" data-drag={preview?.mode} {...handlers}>
          <TimelineScale range={range} zoom={zoom} />
        </div>
      }
      onDragOver={onDropOnDay && ((event) => event.preventDefault())}
      onDrop={(event) => {
        const area = chartRef.current?.getBoundingClientRect();
        if (onDropOnDay && area?.width) {
          event.preventDefault();
          onDropOnDay(dayAtRatio(range, (event.clientX - area.left) / area.width));
        }
      }}
    >
      <div className="pj-tl__rows">
        <WindowedList
          renderOverlay={(first, last) =>
            arrows.length > 0 && (
              <TimelineArrows arrows={arrowsAmong(arrows, first, last)} days={range.days} rowCount={rows.length} />
            )
          }
          items={rows}
          getId={idOfRow}
          renderItem={(row) => {
            const { task } = row;
            const movable = canMove(task);
            return (
              <TimelineChartRow
                row={row}
                days={range.days}
                color={barColor(task)}
                movable={movable}
                selected={task.id === selectedId}
                inConflict={conflictIds.has(task.id)}
                onOpen={() => onOpenTask(task.id)}
                onGrab={(event, mode) => start(event, task.id, mode, movable)}
                onMove={(mode, deltaDays) => onMove(task, mode, deltaDays)}
              />
            );
          }}
        />
      </div>
    </DayChart>
  );
}

function TimelineScale({ range, zoom }: Pick<ProjectTimelineChartProps, "range" | "zoom">) {
  const { t } = useTranslation();
  const today = resolveTodayMarkerLeft(range.cells);
  return (
    <>
      {buildScaleMarks(range, zoom).map(({ index, label }) => (
        <span key={index} className="pj-tl__mark" style={{ left: shareOfDays(index, range.days) }}>
          <span>{label}</span>
        </span>
      ))}
      {today && (
        <span className="pj-tl__today" style={{ left: today }}>
          {t("Today")}
        </span>
      )}
    </>
  );
}
