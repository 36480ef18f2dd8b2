import { formatTime24 } from "@shared/common/clock-label";
import { groupBy } from "@shared/common/group-by";
import type { Task } from "@shared/productivity/tasks";
import type { CalendarWindow } from "../../../core/calendar/range";
import { getPrimaryColor } from "../../../data/life-context";
import { twoDigits } from "../../../kit/dates/days";
import { HIDDEN_CATEGORY_LABEL, resolveTaskCategoryDisplay, type TaskCategoryDisplay } from "../../model/categories";
import { NEUTRAL_TASK_COLOR, TASK_PRIORITIES } from "../../model/constants";
import { deriveShowDueTime, dueDayKey, hasDueTime, splitDueDate, toDueInstant } from "../../model/due-dates";
import type { CalendarColorMode } from "../../store/preferences";

/** A day, or an hour of a day. */
export interface CalendarTarget {
  dateKey: string;
  hour?: number;
}

const dueMs = ({ dueDate }: Task) => (dueDate ? Date.parse(dueDate) : Number.NaN);

/** Calculates each due date once, because many tasks share the same one. */
export function onceForEachDueDate<Value>(calculate: (dueDate: string) => Value): (dueDate: string) => Value {
  const values = new Map<string, Value>();
  return (dueDate) => {
    const value = values.get(dueDate) ?? calculate(dueDate);
    values.set(dueDate, value);
    return value;
  };
}

export function tasksDueWithin(tasks: readonly Task[], { timeMin, timeMax }: CalendarWindow): Task[] {
  const [from, until] = [Date.parse(timeMin), Date.parse(timeMax)];
  const dueOnce = onceForEachDueDate(Date.parse);
  return tasks.filter(({ dueDate }) => {
    const due = dueDate ? dueOnce(dueDate) : Number.NaN;
    return due >= from && due < until;
  });
}

function groupByDueDate<Key>(tasks: readonly Task[], keyOf: (dueDate: string) => Key): Map<Key, Task[]> {
  const keyOnce = onceForEachDueDate(keyOf);
  return groupBy(
    tasks.filter((task): task is Task & { dueDate: string } => task.dueDate !== null),
    ({ dueDate }) => keyOnce(dueDate),
  );
}

/** The tasks of a day keep their order. */
export const groupTasksByDueDay = (tasks: readonly Task[]) =>
  groupByDueDate(tasks, (dueDate) => dueDayKey(dueDate) ?? "");

export const ALL_DAY = -1;

/** The tasks of a day by the hour in which they are due. Those without a time are under `ALL_DAY`. Earliest first. */
export function groupTasksByDueHour(tasks: readonly Task[]): Map<number, Task[]> {
  const groups = groupByDueDate(tasks, (dueDate) => (hasDueTime(dueDate) ? new Date(dueDate).getHours() : ALL_DAY));
  for (const [hour, group] of groups) {
    if (hour !== ALL_DAY) {
      group.sort((a, b) => dueMs(a) - dueMs(b));
    }
  }
  return groups;
}

export const hourToDueTime = (hour: number): string => `${twoDigits(hour)}:00`;

/** Null if the due date doesn't change. Moving a task to a day without an hour removes its time. */
export function resolveRescheduledDueDate(task: Task, { dateKey, hour = 0 }: CalendarTarget): string | null {
  const dueDate = toDueInstant(dateKey, hourToDueTime(hour));
  return dueMs(task) === Date.parse(dueDate) ? null : dueDate;
}

export function formatDueTime({ dueDate }: Task): string | null {
  const { time } = splitDueDate(dueDate);
  return deriveShowDueTime(time) ? formatTime24(time) : null;
}

export interface CalendarColoring {
  categories: readonly TaskCategoryDisplay[];
  colorMode: CalendarColorMode;
}

/** The colours of a task. Information without a colour is shown in the day's popover. */
export function resolveCalendarEventColors(task: Task, { categories, colorMode }: CalendarColoring) {
  const { name, color } = resolveTaskCategoryDisplay(task, categories);
  const colors: Record<CalendarColorMode, string> = {
    context: getPrimaryColor(task.lifeContext),
    priority: TASK_PRIORITIES[task.priority].color,
    category: color || NEUTRAL_TASK_COLOR,
  };
  return {
    chromeColor: colors[colorMode],
    showPriorityBadge: colorMode === "category",
    categoryLabel: (colorMode === "priority" && name !== HIDDEN_CATEGORY_LABEL && name) || null,
  };
}
