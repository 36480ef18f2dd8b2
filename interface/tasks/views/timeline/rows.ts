import type { Task } from "@shared/productivity/tasks";
import { addDays } from "../../../kit/dates/days";
import { daySpan } from "../geometry";
import type { TimelineRange } from "./range";

export type TimelineDates = Pick<Task, "startDate" | "dueDate">;
/** Both dates, or only one of them. */
export type TimelineDragMode = "move" | "start" | "end";

export interface TimelineDragPreview {
  taskId: string;
  mode: TimelineDragMode;
  deltaDays: number;
}

export interface TimelineRow {
  task: Task;
  kind: "bar" | "milestone";
  /** Not cut to the range. */
  startIndex: number;
  endIndex: number;
  visible: boolean;
}

export function splitTimelineTasks(tasks: readonly Task[]): { dated: Task[]; unscheduled: Task[] } {
  const isDated = (task: Task) => Boolean(task.startDate ?? task.dueDate);
  return { dated: tasks.filter(isDated), unscheduled: tasks.filter((task) => !isDated(task)) };
}

/** One date stands in for the other. */
function endsOf({ startDate, dueDate }: TimelineDates) {
  const start = startDate ?? dueDate;
  return start ? { start, due: dueDate ?? start } : null;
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

/** The dragged row as it would be, still in its place. */
export const withDragPreview = (rows: readonly TimelineRow[], range: TimelineRange, preview: TimelineDragPreview) =>
  rows.map((row) =>
    row.task.id === preview.taskId
      ? (layoutTimelineRow({ ...row.task, ...datesAfterDrag(row.task, preview.mode, preview.deltaDays) }, range) ?? row)
      : row,
  );

/** Always both dates, with their times of day. One end is never dragged past the other. */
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
