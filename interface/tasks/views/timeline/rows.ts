import type { Task } from "@shared/productivity/tasks";
import { addDays } from "../../../kit/dates/days";
import { formatMonthDay } from "../../../kit/dates/format";
import { daySpan } from "../geometry";
import type { TimelineRange } from "./range";

export type TimelineDates = Pick<Task, "startDate" | "dueDate">;
/** "move" changes both dates, the others only one. */
export type TimelineDragMode = "move" | "start" | "end";

export interface TimelineDragPreview {
  taskId: string;
  mode: TimelineDragMode;
  deltaDays: number;
}

export interface TimelineRow {
  task: Task;
  kind: "bar" | "milestone";
  /** May be outside the visible range. */
  startIndex: number;
  endIndex: number;
  visible: boolean;
}

export function splitTimelineTasks(tasks: readonly Task[]): { dated: Task[]; unscheduled: Task[] } {
  const isDated = (task: Task) => Boolean(task.startDate ?? task.dueDate);
  return { dated: tasks.filter(isDated), unscheduled: tasks.filter((task) => !isDated(task)) };
}

/** If a date is missing, the other one is used. */
function endsOf({ startDate, dueDate }: TimelineDates) {
  const start = startDate ?? dueDate;
  return start ? { start, due: dueDate ?? start } : null;
}

/** The days of a bar, for screen readers. */
export function formatTimelineDates(dates: TimelineDates): string {
  const ends = endsOf(dates);
  const days = ends ? [ends.start, ends.due].map((day) => formatMonthDay(new Date(day))) : [];
  return [...new Set(days)].join(" – ");
}

export function layoutTimelineRow(task: Task, range: TimelineRange): TimelineRow | null {
  const ends = endsOf(task);
  if (!ends) {
    return null;
  }
  const { startIndex, endIndex } = daySpan(range.start, ends.start, ends.due);
  const kind = task.startDate && task.dueDate && startIndex === endIndex ? "milestone" : "bar";
  return { task, kind, startIndex, endIndex, visible: endIndex >= 0 && startIndex < range.days };
}

const titles = new Intl.Collator();

export const byFirstDay = (a: TimelineRow, b: TimelineRow): number =>
  a.startIndex - b.startIndex || titles.compare(a.task.title, b.task.title);

export const buildRows = (tasks: readonly Task[], range: TimelineRange): TimelineRow[] =>
  tasks.flatMap((task) => layoutTimelineRow(task, range) ?? []).sort(byFirstDay);

/** Shows the dragged row with its new dates, at its old position in the list. */
export const withDragPreview = (rows: readonly TimelineRow[], range: TimelineRange, preview: TimelineDragPreview) =>
  rows.map((row) =>
    row.task.id === preview.taskId
      ? (layoutTimelineRow({ ...row.task, ...datesAfterDrag(row.task, preview.mode, preview.deltaDays) }, range) ?? row)
      : row,
  );

/** Returns both dates with their time of day. The start can't be dragged past the end. */
export function datesAfterDrag(task: TimelineDates, mode: TimelineDragMode, deltaDays: number): TimelineDates {
  const ends = endsOf(task);
  if (!ends) {
    return { startDate: null, dueDate: null };
  }
  const shift = (iso: string) => addDays(new Date(iso), deltaDays).toISOString();
  const startDate = mode === "end" ? ends.start : shift(ends.start);
  const dueDate = mode === "start" ? ends.due : shift(ends.due);
  if (mode === "move" || Date.parse(startDate) <= Date.parse(dueDate)) {
    return { startDate, dueDate };
  }
  const kept = mode === "start" ? dueDate : startDate;
  return { startDate: kept, dueDate: kept };
}
