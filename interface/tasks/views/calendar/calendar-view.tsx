import type { Task } from "@shared/productivity/tasks";
import { type ReactNode, useMemo, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { agendaHours } from "../../../core/calendar/grid/days";
import { CalendarEntryList, CalendarGrid } from "../../../core/calendar/grid/entries";
import { CalendarAgendaFrame, type CalendarPlace } from "../../../core/calendar/grid/frame";
import { useVisibleCalendarRange } from "../../../core/calendar/use-visible-range";
import { dayKeyFromDate } from "../../../kit/dates/days";
import { useTimeZone } from "../../../kit/dates/use-time-zone";
import { useTodayKey } from "../../../kit/dates/use-today-key";
import { FormAlert } from "../../../kit/fields/form-alert";
import { useTasks } from "../../store/context";
import { resolveTasksViewEmptyKind } from "../empty-kind";
import { TasksViewEmptyState } from "../empty-states";
import { useVisibleTasks } from "../use-visible-tasks";
import { CalendarDayPopover, type OpenDay } from "./day-popover";
import { ALL_DAY, type CalendarTarget, groupTasksByDueDay, groupTasksByDueHour, onceForEach } from "./model";
import { sortByDueDate, useCalendarOverlay } from "./overlay";
import { CalendarTaskEvent } from "./task-chip";
import { useCalendarPlaces } from "./use-places";
import "./calendar-view.css";

/** Shows the store's tasks in a month, a week or a day. */
export function TasksCalendarShell() {
  const store = useTasks();
  const { calMode, calAnchor } = store;
  const { overlayEnabled, tasks, isIncomplete, error } = useCalendarOverlay();
  const visible = useVisibleTasks({ among: tasks });
  const { timeMin, timeMax } = useVisibleCalendarRange(calMode, calAnchor);
  const timeZone = useTimeZone();
  // The tasks of two workspaces have no common order. They are sorted when their day is first shown.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the tasks have other days in another time zone
  const tasksOn = useMemo(() => {
    const byDay = groupTasksByDueDay(visible);
    return onceForEach((dateKey): readonly Task[] => {
      const tasksOfDay = byDay.get(dateKey) ?? [];
      return overlayEnabled ? sortByDueDate(tasksOfDay) : tasksOfDay;
    });
  }, [visible, overlayEnabled, timeZone]);
  const emptyKind =
    calMode === "month" &&
    !isIncomplete &&
    resolveTasksViewEmptyKind({ totalTaskCount: tasks.length, visibleTaskCount: visible.length, filters: store });
  return (
    <>
      <FormAlert variant="error" message={store.error ? null : error} />
      {emptyKind ? (
        <TasksViewEmptyState kind={emptyKind} view="calendar" />
      ) : (
        // A `key`, so that another period starts at its top and closes the popover.
        <TasksCalendarPeriod key={timeMin + timeMax} tasks={visible} tasksOn={tasksOn} />
      )}
    </>
  );
}

interface TasksCalendarPeriodProps {
  tasks: readonly Task[];
  tasksOn: (dateKey: string) => readonly Task[];
}

function TasksCalendarPeriod({ tasks, tasksOn }: TasksCalendarPeriodProps) {
  const { calMode, calAnchor, setCalAnchor, categories, calendarColorMode, dragId } = useTasks();
  const todayKey = useTodayKey();
  const placeOf = useCalendarPlaces(tasks);
  const [popover, setPopover] = useState<OpenDay | null>(null);

  const coloring = { categories, colorMode: calendarColorMode };
  const openDay = (dateKey: string, anchorEl: HTMLElement) =>
    setPopover({ dateKey, anchorEl, tasks: tasksOn(dateKey) });
  const renderChip = (task: Task) => (
    <CalendarTaskEvent {...coloring} task={task} todayKey={todayKey} isDragged={task.id === dragId} />
  );
  const anchorKey = dayKeyFromDate(calAnchor);
  return (
    <>
      {calMode === "day" ? (
        <TasksCalendarDayView
          dateKey={anchorKey}
          tasks={tasksOn(anchorKey)}
          {...{ dragId, renderChip, placeOf, openDay }}
        />
      ) : (
        <CalendarGrid
          mode={calMode}
          anchor={calAnchor}
          onAnchorChange={setCalAnchor}
          itemsOn={tasksOn}
          renderChip={renderChip}
          nameDayButton={(day) => `${day}, show all tasks`}
          onOpenDay={openDay}
          placeOf={(dateKey) => placeOf({ dateKey })}
        />
      )}
      {popover && <CalendarDayPopover {...popover} coloring={coloring} onClose={() => setPopover(null)} />}
    </>
  );
}

interface TasksCalendarDayViewProps {
  dateKey: string;
  tasks: readonly Task[];
  dragId: string | null;
  renderChip: (task: Task) => ReactNode;
  placeOf: (target: CalendarTarget) => CalendarPlace;
  openDay: (dateKey: string, anchorEl: HTMLElement) => void;
}

function TasksCalendarDayView({ dateKey, tasks, dragId, renderChip, placeOf, openDay }: TasksCalendarDayViewProps) {
  const { t } = useTranslation();
  const byHour = useMemo(() => groupTasksByDueHour(tasks), [tasks]);
  const chipsOf = (hour: number) => (
    <CalendarEntryList items={byHour.get(hour)} keptId={dragId} renderItem={renderChip} />
  );
  const noAllDay = (
    <button
      type="button"
      className="cal-cell__more cal-no-all-day"
      aria-haspopup="dialog"
      onClick={({ currentTarget }) => openDay(dateKey, currentTarget)}
    >
      {t("No all-day tasks")}
    </button>
  );
  return (
    <CalendarAgendaFrame
      allDay={{ ...placeOf({ dateKey, isAllDay: true }), children: byHour.has(ALL_DAY) ? chipsOf(ALL_DAY) : noAllDay }}
      hours={agendaHours([...byHour.keys()].filter((hour) => hour !== ALL_DAY))}
      placeOf={(hour) => ({ ...placeOf({ dateKey, hour }), children: chipsOf(hour) })}
    />
  );
}
