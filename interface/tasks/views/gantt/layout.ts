import { counted } from "@shared/common/counted";
import type { Task } from "@shared/productivity/tasks";
import { addDays, dayKeyFromDate, startOfLocalDay } from "../../../kit/dates/days";
import { formatMonthDay } from "../../../kit/dates/format";
import { CALENDAR_WEEKDAY_LABELS, MONTH_SHORT, shortMonthDay } from "../../../kit/dates/names";
import { resolveTaskCategoryDisplay } from "../../model/categories";
import { buildDayCells, computeBarPosition, type DayCell, daySpan } from "../geometry";

export const ZOOM_LEVELS = ["day", "week", "month", "quarter"] as const;
export type GanttZoom = (typeof ZOOM_LEVELS)[number];

interface ZoomSpec {
  label: string;
  totalDays: number;
  daysBeforeToday: number;
  /** The number of days in a cell of the ruler. */
  unitDays: number;
  unitWidthPx: number;
  showWeekends: boolean;
}

export const GANTT_ZOOMS: Readonly<Record<GanttZoom, ZoomSpec>> = {
  day: { label: "Day", totalDays: 14, daysBeforeToday: 3, unitDays: 1, unitWidthPx: 48, showWeekends: true },
  week: { label: "Week", totalDays: 42, daysBeforeToday: 7, unitDays: 7, unitWidthPx: 120, showWeekends: true },
  month: { label: "Month", totalDays: 120, daysBeforeToday: 14, unitDays: 30, unitWidthPx: 100, showWeekends: false },
  quarter: {
    label: "Quarter",
    totalDays: 365,
    daysBeforeToday: 30,
    unitDays: 90,
    unitWidthPx: 80,
    showWeekends: false,
  },
};

export function zoomTrackMinWidthPx(zoom: GanttZoom): number {
  const { totalDays, unitWidthPx, unitDays } = GANTT_ZOOMS[zoom];
  return Math.round((totalDays * unitWidthPx) / unitDays);
}

export interface GanttRange {
  start: Date;
  days: readonly DayCell[];
}

export function buildGanttRange(zoom: GanttZoom, now: Date): GanttRange {
  const { totalDays, daysBeforeToday } = GANTT_ZOOMS[zoom];
  const start = addDays(startOfLocalDay(now), -daysBeforeToday);
  return { start, days: buildDayCells(start, totalDays, dayKeyFromDate(now)) };
}

/** Cells are counted from the first visible day, not from the start of a week or month. */
export function buildRulerCells(zoom: GanttZoom, days: readonly DayCell[]) {
  const { unitDays } = GANTT_ZOOMS[zoom];
  return days
    .filter((_, index) => index % unitDays === 0)
    .map(({ key, date }, place) => {
      const run = days.slice(place * unitDays, (place + 1) * unitDays);
      return { key, ...formatRulerLabels(zoom, date), isToday: run.some((day) => day.isToday), colSpan: run.length };
    });
}

function formatRulerLabels(zoom: GanttZoom, date: Date) {
  const top = {
    day: CALENDAR_WEEKDAY_LABELS[date.getDay()],
    week: shortMonthDay(date),
    month: MONTH_SHORT[date.getMonth()],
    quarter: `Q${Math.floor(date.getMonth() / 3) + 1}`,
  };
  return { topLabel: top[zoom], bottomLabel: String(zoom === "day" ? date.getDate() : date.getFullYear()) };
}

/** A task needs more than a start date to be shown in the chart. */
export const splitScheduledTasks = (tasks: readonly Task[]) => ({
  scheduled: tasks.filter((task) => task.dueDate),
  unscheduled: tasks.filter((task) => !task.dueDate),
});

export function buildGanttBar(task: Task, { start, days }: GanttRange) {
  const { dueDate } = task;
  if (!dueDate) {
    return null;
  }
  const startDate = task.startDate ?? dueDate;
  const { startIndex, endIndex } = daySpan(start, startDate, dueDate);
  const dates = Date.parse(startDate) === Date.parse(dueDate) ? [dueDate] : [startDate, dueDate];
  return {
    position: computeBarPosition(startIndex, endIndex, days.length),
    color: resolveTaskCategoryDisplay(task).color,
    barLabel: dates.map((date) => formatMonthDay(new Date(date))).join(" → "),
  };
}

export interface GanttProjectGroup {
  key: string;
  label: string;
  tasks: Task[];
}

const NO_PROJECT_KEY = "__none__";

/** Tasks without a project come first. Projects are in the order of their first tasks. */
export function buildProjectGroups(
  scheduled: readonly Task[],
  titleOf: (projectId: string) => string | null,
): GanttProjectGroup[] {
  const groups = new Map<string, GanttProjectGroup>([
    [NO_PROJECT_KEY, { key: NO_PROJECT_KEY, label: "No project", tasks: [] }],
  ]);
  for (const task of scheduled) {
    const key = task.projectId ?? NO_PROJECT_KEY;
    const group = groups.get(key) ?? { key, label: titleOf(key) ?? `Project ${key.slice(0, 8)}…`, tasks: [] };
    group.tasks.push(task);
    groups.set(key, group);
  }
  return [...groups.values()].filter((group) => group.tasks.length > 0);
}

export const formatCriticalPathAnnouncement = (count: number): string | null =>
  count > 0 ? `Critical path: ${counted(count, "task")} highlighted.` : null;
