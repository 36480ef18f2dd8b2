/*
 * Computes statistics about tasks: how many are open, completed, overdue or finished this week,
 * and how the open ones divide by priority and category. The personal and the team function both
 * hand their work to `computeStats` and differ only in the date they take as the time of
 * finishing. `now` is passed through, so that one moment decides both the week and what is
 * overdue. A separate function puts the points of a chart into words.
 */
import { TASK_PRIORITY_LABELS } from "./task-labels";
import { type Task, type TaskPriority, taskPrioritySchema } from "./tasks";

/**
 * Takes its order from the enum, so moving an option there also moves its row in the statistics.
 */
export const PRIORITY_ORDER: readonly TaskPriority[] = taskPrioritySchema.options;

/**
 * The `Record` type makes a priority without an entry here a compile error.
 */
export const PRIORITY_META: Readonly<Record<TaskPriority, { label: string; color: string }>> = {
  urgent: { label: TASK_PRIORITY_LABELS.urgent, color: "#ef4444" },
  high: { label: TASK_PRIORITY_LABELS.high, color: "#f97316" },
  medium: { label: TASK_PRIORITY_LABELS.medium, color: "#eab308" },
  low: { label: TASK_PRIORITY_LABELS.low, color: "#94a3b8" },
};

interface CategoryDisplay {
  id: string;
  name: string;
  color: string;
}

/** Names and colours for built-in categories in statistics. Other screens show the category's own name. */
export const LEGACY_CATEGORY_META: ReadonlyMap<string, Omit<CategoryDisplay, "id">> = new Map([
  ["pm", { name: "PM", color: "#6366f1" }],
  ["prod", { name: "Product", color: "#10b981" }],
  ["growth", { name: "Growth", color: "#8b5cf6" }],
]);

const UNCATEGORIZED = { name: "Uncategorized", color: "#94a3b8" };

/**
 * Looks first at the category attached to the task, then in the list given, then among the
 * built-in names. An id found nowhere is kept but labelled "Uncategorized", so its tasks form a
 * row apart from those without a category.
 */
export function resolveInsightsCategoryDisplay(
  task: Pick<Task, "category" | "categoryId">,
  categories: readonly CategoryDisplay[] = [],
): CategoryDisplay {
  const id = task.categoryId || "uncategorized";
  return (
    task.category ??
    categories.find((category) => category.id === task.categoryId) ?? {
      id,
      ...(LEGACY_CATEGORY_META.get(id) ?? UNCATEGORIZED),
    }
  );
}

/**
 * Compares moments, not days. A date that cannot be parsed gives NaN, which does not count as
 * overdue.
 */
export const isTaskOverdueForInsights = (task: Pick<Task, "status" | "dueDate">, now = new Date()): boolean =>
  task.status !== "done" && task.dueDate !== null && Date.parse(task.dueDate) < now.getTime();

/** The fields of a task that the statistics need. */
type CountedTask = Pick<
  Task,
  "status" | "priority" | "category" | "categoryId" | "dueDate" | "completedAt" | "updatedAt"
>;

interface InsightsBreakdownRow {
  key: string;
  label: string;
  count: number;
  color: string;
}

export interface InsightsTaskStats {
  open: number;
  completed: number;
  overdue: number;
  completedThisWeek: number;
  byPriority: InsightsBreakdownRow[];
  byCategory: InsightsBreakdownRow[];
}

function countByCategory(
  tasks: readonly CountedTask[],
  categories: readonly CategoryDisplay[],
): InsightsBreakdownRow[] {
  const rows = new Map<string, InsightsBreakdownRow>();
  for (const task of tasks) {
    const { id, name, color } = resolveInsightsCategoryDisplay(task, categories);
    // The first task of a category fixes the label and colour of the row; later ones only raise
    // the count.
    const row = rows.get(id) ?? { key: id, label: name, count: 0, color };
    row.count += 1;
    rows.set(id, row);
  }
  // The sort is stable and a `Map` keeps the order of insertion, so categories with equal counts
  // stay in the order in which they first appeared.
  return [...rows.values()].sort((one, other) => other.count - one.count);
}

/** Returns the start of Sunday in local time. */
export const startOfWeek = (now: Date) => new Date(now.getFullYear(), now.getMonth(), now.getDate() - now.getDay());

function computeStats(
  tasks: readonly CountedTask[],
  categories: readonly CategoryDisplay[],
  now: Date,
  finishedAt: (task: CountedTask) => string,
): InsightsTaskStats {
  const open = tasks.filter((task) => task.status !== "done");
  const done = tasks.filter((task) => task.status === "done");
  // On Thursday the 12th, `getDay()` is 4 and the week starts on the 8th. A result below 1 rolls
  // back into the month before.
  const weekStart = startOfWeek(now).getTime();
  // Each priority gets a row even when its count is 0, but a category without open tasks gets
  // none.
  return {
    open: open.length,
    completed: done.length,
    overdue: open.filter((task) => isTaskOverdueForInsights(task, now)).length,
    completedThisWeek: done.filter((task) => Date.parse(finishedAt(task)) >= weekStart).length,
    byPriority: PRIORITY_ORDER.map((key) => ({
      key,
      ...PRIORITY_META[key],
      count: open.filter((task) => task.priority === key).length,
    })),
    byCategory: countByCategory(open, categories),
  };
}

/**
 * Takes the last edit as the time of finishing, so a done task counts for this week if it was
 * edited this week, even when it was completed earlier.
 */
export const computeInsightsTaskStats = (
  tasks: readonly CountedTask[],
  categories: readonly CategoryDisplay[] = [],
  now = new Date(),
): InsightsTaskStats => computeStats(tasks, categories, now, (task) => task.updatedAt);

/** Counts a team's tasks in the week in which they were completed, even if they were edited later. */
export const computeTeamInsightsFromTasks = (
  tasks: readonly CountedTask[],
  categories: readonly CategoryDisplay[] = [],
  now = new Date(),
): InsightsTaskStats => computeStats(tasks, categories, now, (task) => task.completedAt ?? task.updatedAt);

/** Describes a chart for screen readers. */
export function formatChartSummary(
  title: string,
  points: readonly { label: string; value: number }[],
  totalLabel?: string,
): string {
  // Points of 0 are left out: with Monday at 2 and Tuesday at 0, only "Mon: 2" is told.
  const told = points.filter(({ value }) => value > 0).map(({ label, value }) => `${label}: ${value}`);
  // Joining no points gives an empty text, which "No data" replaces. The total is spread in, so
  // that leaving it out adds no separator at the end.
  return [title, told.join(", ") || "No data", ...(totalLabel ? [totalLabel] : [])].join(". ");
}
