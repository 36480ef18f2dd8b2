import { isTaskOverdueForInsights } from "@shared/productivity/insights";
import type { Task } from "@shared/productivity/tasks";
import type { Team } from "@shared/teams/teams";
import { t } from "../../../base/i18n";
import { addDays, startOfLocalDay } from "../../../kit/dates/days";
import { completedBetween, isDone } from "../../home/day/selection";
import type { TeamsInsightsRange } from "../header";

const RANGE_WEEKS: Record<TeamsInsightsRange, number> = { "1w": 1, "4w": 4, "12w": 12 };

export interface TeamRow {
  id: string;
  name: string;
  completed: number;
  open: number;
  overdue: number;
  /** Completed tasks per week, oldest first. */
  trend: number[];
}

const completedIn = (tasks: readonly Task[], start: Date, end: Date | null) =>
  completedBetween(tasks, start, end, (task) => (isDone(task) ? (task.completedAt ?? task.updatedAt) : null));

const sumOf = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0);

/** The range consists of whole weeks, and today is in the last one. */
export function buildTeamsInsightsModel(
  teams: readonly Pick<Team, "id" | "name">[],
  tasks: readonly Task[],
  currentUserId: string | undefined,
  range: TeamsInsightsRange,
  now: Date,
) {
  const weeks = RANGE_WEEKS[range];
  const weeksAgo = (count: number) => startOfLocalDay(addDays(now, -7 * count));
  const end = new Date(now.getTime() + 1);
  const current = completedIn(tasks, weeksAgo(weeks), end);

  const rows = teams.map(({ id, name }): TeamRow => {
    const done = current.filter(({ teamId }) => teamId === id);
    const open = tasks.filter((task) => task.teamId === id && !isDone(task));
    const countWeek = (ago: number) => completedIn(done, weeksAgo(ago), ago > 1 ? weeksAgo(ago - 1) : end).length;
    return {
      id,
      name,
      completed: done.length,
      open: open.length,
      overdue: open.filter((task) => isTaskOverdueForInsights(task, now)).length,
      trend: Array.from({ length: weeks }, (_, index) => countWeek(weeks - index)),
    };
  });

  const completed = sumOf(rows.map((row) => row.completed));
  const previous = completedIn(tasks, weeksAgo(2 * weeks), weeksAgo(weeks)).length;
  const yours = current.filter((task) => task.completedByUserId === currentUserId || task.assigneeId === currentUserId);
  const [mostOverdue] = rows.toSorted((a, b) => b.overdue - a.overdue);
  return {
    completed,
    completedDelta: formatCompletedDelta(
      completed,
      previous,
      weeks === 1 ? "previous week" : `previous ${weeks} weeks`,
    ),
    sharePercent: completed > 0 ? Math.round((yours.length * 100) / completed) : 0,
    shareDetail: `${yours.length} of ${completed}`,
    overdue: sumOf(rows.map((row) => row.overdue)),
    overdueDetail: mostOverdue?.overdue ? `${mostOverdue.overdue} in ${mostOverdue.name}` : t("None right now"),
    rows: rows.toSorted((a, b) => b.completed - a.completed || a.name.localeCompare(b.name)),
  };
}

export function formatCompletedDelta(
  current: number,
  previous: number,
  comparison: string,
): { text: string; tone: "up" | "down" | "flat" } {
  if (previous === 0 && current > 0) {
    return { text: `Up vs ${comparison}`, tone: "up" };
  }
  const percent = previous > 0 ? Math.round(((current - previous) * 100) / previous) : 0;
  if (percent === 0) {
    return { text: `No change vs ${comparison}`, tone: "flat" };
  }
  return percent > 0
    ? { text: `+${percent}% vs ${comparison}`, tone: "up" }
    : { text: `${percent}% vs ${comparison}`, tone: "down" };
}
