import { counted } from "@shared/common/counted";
import type { Task } from "@shared/productivity/tasks";
import { t } from "../../base/i18n";
import { addDays, startOfLocalDay, weekStart } from "../../kit/dates/days";
import { formatTimeOfDay } from "../../kit/dates/format";
import type { MetricCardProps } from "../../kit/states/metric-card";
import { resolveTaskCalendarSource } from "../../tasks/model/calendar-source";
import { hasDueTime } from "../../tasks/model/due-dates";
import type { TodayCheckItem } from "../home/day/check-items";
import { countDelta } from "../home/day/labels";
import { isDone, isOpen, tasksDueBetween } from "../home/day/selection";

const BACKLOG_PICK_LIMIT = 12;

/** "15m", "2h", "1h 30m" */
export function formatEstimate(hours: number): string {
  const total = Math.round(hours * 60);
  const [whole, minutes] = [Math.floor(total / 60), total % 60];
  if (whole === 0) {
    return `${minutes}m`;
  }
  return minutes === 0 ? `${whole}h` : `${whole}h ${minutes}m`;
}

/** Null if no task has an estimate. */
export const sumEstimateHours = (tasks: readonly Task[]): number | null =>
  tasks.reduce((sum, { estimateHours }) => sum + Math.max(0, estimateHours ?? 0), 0) || null;

export const plannedSummary = (taskCount: number, totalHours: number | null): string =>
  counted(taskCount, "task") + (totalHours === null ? "" : ` · ${formatEstimate(totalHours)} planned`);

interface TimedTask {
  task: Task;
  /** "9:30 AM" */
  time: string;
}

export const withTime = (task: Task): TimedTask | undefined =>
  hasDueTime(task.dueDate) ? { task, time: formatTimeOfDay(new Date(task.dueDate)) } : undefined;

/** Tasks that were imported from a calendar and have a time. */
export const calendarEventsIn = (tasks: readonly Task[]): TimedTask[] =>
  tasks.flatMap((task) => (resolveTaskCalendarSource(task) && withTime(task)) || []);

/** Tasks due later this week, followed by those without a due date. */
export function backlogCandidates(tasks: readonly Task[], now: Date) {
  const open = tasks.filter(isOpen);
  const thisWeek = tasksDueBetween(open, startOfLocalDay(addDays(now, 1)), weekStart(addDays(now, 7)));
  const all = [...thisWeek, ...open.filter(({ dueDate }) => !dueDate)];
  return { shown: all.slice(0, BACKLOG_PICK_LIMIT), total: all.length };
}

export function tomorrowCaption(taskCount: number, firstTimed: TimedTask | undefined): string {
  if (taskCount === 0) {
    return t("Tomorrow is clear so far.");
  }
  return `Tomorrow: ${counted(taskCount, "task")}${firstTimed ? `, ${firstTimed.task.title} at ${firstTimed.time}` : ""}.`;
}

interface EveningFigures {
  completedToday: number;
  completedYesterday: number;
  dueToday: readonly Task[];
  habits: readonly Pick<TodayCheckItem, "title" | "done">[];
}

export function eveningMetrics({ completedToday, completedYesterday, dueToday, habits }: EveningFigures) {
  const metrics: MetricCardProps[] = [
    {
      label: t("Completed", { context: "tasks" }),
      value: completedToday,
      delta: countDelta(completedToday, completedYesterday, "yesterday"),
      deltaUp: completedToday > completedYesterday,
    },
  ];
  const planned = sumEstimateHours(dueToday);
  if (planned !== null) {
    const value = formatEstimate(sumEstimateHours(dueToday.filter(isDone)) ?? 0);
    metrics.push({ label: t("Planned time done"), value, delta: `of ${formatEstimate(planned)}` });
  }
  if (habits.length > 0) {
    const open = habits.filter(({ done }) => !done);
    const [first] = open;
    metrics.push({
      label: t("Habits"),
      value: `${habits.length - open.length} of ${habits.length}`,
      delta: first ? `${open.length === 1 ? first.title : open.length} still open` : t("All checked off"),
    });
  }
  return metrics;
}
