import type { KeyboardEvent, PointerEvent } from "react";
import { t } from "../../../base/i18n";
import { announce } from "../../../kit/announcer";
import { classNames } from "../../../kit/class-names";
import { formatMonthDay } from "../../../kit/dates/format";
import { RdIcon } from "../../../kit/rd-icon";
import { activateOnEnterOrSpace } from "../../../kit/rows/row-button";
import { isTaskOverdue } from "../../model/due-dates";
import { buildTaskRowCircleCheckClassName, resolveListPriorityFlag } from "../../model/row-rules";
import { DayChartBar } from "../chart/day-chart";
import { computeBarPosition } from "../geometry";
import { datesAfterDrag, formatTimelineDates, type TimelineDragMode, type TimelineRow } from "./rows";
import "../row/row.css";

interface TimelineMarkProps {
  row: TimelineRow;
  days: number;
  color: string;
  movable: boolean;
  onGrab: (event: PointerEvent, mode: TimelineDragMode) => void;
  onOpen: () => void;
  onMove: (mode: TimelineDragMode, deltaDays: number) => void;
}

interface TimelineChartRowProps extends TimelineMarkProps {
  selected: boolean;
  inConflict: boolean;
}

export function TimelineChartRow({ selected, inConflict, ...mark }: TimelineChartRowProps) {
  const { task, visible } = mark.row;
  const done = task.status === "done";
  return (
    <div className={classNames("day-chart__row", done && "is-done", selected && "is-selected")}>
      <button
        type="button"
        className="day-chart__name"
        title={task.title}
        aria-current={selected}
        data-opens={task.id}
        onClick={mark.onOpen}
      >
        <span className={buildTaskRowCircleCheckClassName(done, resolveListPriorityFlag(task.priority))} />
        <span className="clip">{task.title}</span>
        {inConflict && (
          <span className="pj-tl__conflict-mark" role="img" aria-label={t("Date conflict")}>
            <RdIcon name="info" size="sm" />
          </span>
        )}
      </button>
      <div className="day-chart__track">{visible ? <TimelineMark {...mark} /> : <OffscreenHint row={mark.row} />}</div>
    </div>
  );
}

const DAY_STEPS: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 };

function TimelineMark({ row, days, color, movable, onGrab, onOpen, onMove }: TimelineMarkProps) {
  const { task, kind, startIndex, endIndex } = row;
  const dates = formatTimelineDates(task);
  const openOrMove = (event: KeyboardEvent<HTMLElement>) => {
    activateOnEnterOrSpace(onOpen)(event);
    const step = DAY_STEPS[event.key];
    if (!step || event.altKey || event.ctrlKey || event.metaKey) {
      return;
    }
    event.preventDefault();
    // Don't move a bar out of the visible days, because it would disappear with the focus.
    if (endIndex + step >= 0 && (event.shiftKey || startIndex + step < days)) {
      const mode = event.shiftKey ? "end" : "move";
      onMove(mode, step);
      announce(`${task.title}, ${formatTimelineDates(datesAfterDrag(task, mode, step))}`);
    }
  };
  const handle = (mode: TimelineDragMode) => (
    <i className={`pj-tl__handle pj-tl__handle--${mode}`} onPointerDown={(event) => onGrab(event, mode)} />
  );
  return (
    <DayChartBar
      className={classNames(
        `pj-tl__${kind}`,
        movable && "is-movable",
        kind === "bar" && isTaskOverdue(task) && "is-overdue",
      )}
      position={computeBarPosition(startIndex, endIndex, days)}
      color={color}
      text={task.title}
      label={task.title}
      aria-description={dates}
      onPointerDown={(event) => onGrab(event, "move")}
      {...(movable && {
        role: "button",
        tabIndex: 0,
        "data-opens": task.id,
        "aria-description": `${dates}. ${t("Left and right arrows move the task; with Shift, its due date")}`,
        // The pointer's clicks are handled with its drags.
        onClick: ({ detail }) => detail === 0 && onOpen(),
        onKeyDown: openOrMove,
      })}
    >
      {movable && kind === "bar" && (
        <>
          {handle("start")}
          {handle("end")}
        </>
      )}
    </DayChartBar>
  );
}

function OffscreenHint({ row: { task, endIndex } }: { row: TimelineRow }) {
  const before = endIndex < 0;
  const nearest = before ? (task.dueDate ?? task.startDate) : (task.startDate ?? task.dueDate);
  const date = nearest && formatMonthDay(new Date(nearest));
  return <span className={classNames("pj-tl__hint", !before && "is-after")}>{before ? `‹ ${date}` : `${date} ›`}</span>;
}
