import type { Task } from "@shared/productivity/tasks";
import { addDays, daysBetween, startOfLocalDay, weekStart } from "../../../kit/dates/days";

export const isDone = (task: Task): boolean => task.status === "done";

export const isOpen = (task: Task): boolean => !isDone(task) && !task.archivedAt;

/** NaN if there is no due date. Comparisons with NaN are always false. */
const dueTime = (task: Task) => Date.parse(task.dueDate ?? "");

const nextMidnight = (day: Date) => startOfLocalDay(addDays(day, 1));

/** Keeps the order. Completed tasks are included in today's, but never in the overdue ones. */
export function splitTodayTasks(tasks: readonly Task[], now: Date) {
  const [start, end] = [startOfLocalDay(now).getTime(), nextMidnight(now).getTime()];
  const overdue: Task[] = [];
  const dueToday: Task[] = [];
  for (const task of tasks) {
    const due = task.archivedAt ? Number.NaN : dueTime(task);
    if (due >= start && due < end) {
      dueToday.push(task);
    } else if (due < start && !isDone(task)) {
      overdue.push(task);
    }
  }
  return { overdue, dueToday };
}

/** Tasks due from `start` until before `end`, earliest first. Includes completed ones. */
export function tasksDueBetween(tasks: readonly Task[], start: Date, end: Date): Task[] {
  const [from, until] = [start.getTime(), end.getTime()];
  return tasks
    .flatMap((task) => {
      const due = task.archivedAt ? Number.NaN : dueTime(task);
      return due >= from && due < until ? { task, due } : [];
    })
    .sort((a, b) => a.due - b.due)
    .map(({ task }) => task);
}

export const tasksDueOn = (tasks: readonly Task[], day: Date): Task[] =>
  tasksDueBetween(tasks, startOfLocalDay(day), nextMidnight(day));

/** Returns when a task was completed, or null. */
type CompletionOf = (task: Task) => string | null;

const whileDone: CompletionOf = (task) => (isDone(task) && !task.archivedAt ? task.completedAt : null);

/** Tasks completed from `start` until before `end`. If `end` is null, there is no limit. */
export function completedBetween(tasks: readonly Task[], start: Date, end: Date | null, completionOf = whileDone) {
  const [from, until] = [start.getTime(), end?.getTime() ?? Number.POSITIVE_INFINITY];
  return tasks.filter((task) => {
    const completed = Date.parse(completionOf(task) ?? "");
    return completed >= from && completed < until;
  });
}

export const completedOn = (tasks: readonly Task[], day: Date): Task[] =>
  completedBetween(tasks, startOfLocalDay(day), nextMidnight(day));

/** Only counts tasks with a due date, and ignores the time of day. Null if there are none. */
export function onTimePercent(completed: readonly Task[]): number | null {
  const daysLate = completed.flatMap(({ dueDate, completedAt }) =>
    dueDate && completedAt ? daysBetween(new Date(dueDate), new Date(completedAt)) : [],
  );
  return daysLate.length > 0 ? Math.round((daysLate.filter((days) => days <= 0).length * 100) / daysLate.length) : null;
}

export function weekStats(tasks: readonly Task[], now: Date) {
  const completed = completedBetween(tasks, weekStart(now), null, (task) => task.completedAt);
  return { done: completed.length, onTimePercent: onTimePercent(completed) };
}
