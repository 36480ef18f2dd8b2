import type { Task } from "@shared/productivity/tasks";
import { useTranslation } from "../../../base/i18n";
import { formatCalendarDayLabel } from "../../../core/calendar/grid/days";
import { CalendarEntryList } from "../../../core/calendar/grid/entries";
import { CalendarPopover } from "../../../core/calendar/grid/popover";
import { classNames } from "../../../kit/class-names";
import { CompactEmptyRow } from "../../../kit/states/empty-state";
import { useTaskStoreActions } from "../../store/context";
import { TeamTaskPriorityFlag } from "../row/task-marks";
import { type CalendarColoring, formatDueTime, resolveCalendarEventColors } from "./model";
import { JoinTaskMeeting } from "./task-chip";

export interface OpenDay {
  dateKey: string;
  /** The tasks as they were when the popover opened, so that no row moves under the pointer. */
  tasks: readonly Task[];
  anchorEl: HTMLElement;
}

interface CalendarDayPopoverProps extends OpenDay {
  coloring: CalendarColoring;
  onClose: () => void;
}

export function CalendarDayPopover({ dateKey, tasks, anchorEl, coloring, onClose }: CalendarDayPopoverProps) {
  const { t } = useTranslation();
  const { openTask } = useTaskStoreActions();
  const dayLabel = formatCalendarDayLabel(dateKey);
  const open = (task: Task) => {
    openTask(task.id);
    onClose();
  };
  return (
    <CalendarPopover anchorEl={anchorEl} title={dayLabel} onClose={onClose}>
      {tasks.length === 0 && (
        <CompactEmptyRow title={t("No tasks due this day")} hint={t("Tasks with due dates on this day appear here.")} />
      )}
      <CalendarEntryList
        label={t("Tasks on {{dayLabel}}", { dayLabel })}
        items={tasks}
        renderItem={(task) => <CalendarDayPopoverItem task={task} coloring={coloring} onOpen={() => open(task)} />}
      />
    </CalendarPopover>
  );
}

interface CalendarDayPopoverItemProps {
  task: Task;
  coloring: CalendarColoring;
  onOpen: () => void;
}

function CalendarDayPopoverItem({ task, coloring, onOpen }: CalendarDayPopoverItemProps) {
  const { chromeColor, showPriorityBadge, categoryLabel } = resolveCalendarEventColors(task, coloring);
  const time = formatDueTime(task);
  return (
    <div className={classNames("cal-task-row", task.status === "done" && "cal-task-row--done")}>
      <button type="button" className="cal-task-row__open" data-opens title={task.title} onClick={onOpen}>
        <i className="cal-task-row__bar" style={{ background: chromeColor }} />
        <span className="cal-task-row__line">
          {showPriorityBadge && <TeamTaskPriorityFlag priority={task.priority} />}
          {categoryLabel && <span className="cal-task-row__category clip">{categoryLabel}</span>}
          <span className="cal-task-row__title clip">{task.title}</span>
        </span>
        {time && <small>{time}</small>}
      </button>
      <JoinTaskMeeting task={task} />
    </div>
  );
}
