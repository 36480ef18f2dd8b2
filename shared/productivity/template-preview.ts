/*
 * Describes what applying a template would create, as sections for display, short labels and plain
 * counts. Each of the three has a table with one function per kind, and an exported function that
 * picks from it. Project previews reuse the item builders of single tasks and routines, and differ
 * only in the id prefixes they pass in. The payload is only read, so a preview can be built again
 * at any time.
 */
import { formatTime24 } from "../common/clock-label";
import { counted } from "../common/counted";
import { msg } from "../i18n/msg";
import { LEGACY_CATEGORY_NAMES, TASK_PRIORITY_LABELS } from "./task-labels";
import type { TaskPriority } from "./tasks";
import {
  type ByTemplateKind,
  type RoutineTemplatePayload,
  resolveRoutineClockTime,
  type TaskTemplatePayload,
  type TemplatePayloads,
} from "./template-content";
import type { TemplateKind } from "./templates";

export interface TemplatePreviewItem {
  id: string;
  title: string;
  /**
   * Left out if the template has no description.
   */
  subtitle?: string;
  /**
   * Rows with an empty value are removed before they get here.
   */
  details?: { label: string; value: string }[];
  childrenLabel?: string;
  /**
   * Tasks without subtasks have no children field, but routines without steps have an empty list,
   * so readers must handle both.
   */
  children?: { id: string; title: string }[];
}

export interface TemplatePreviewSection {
  id: string;
  title: string;
  items: TemplatePreviewItem[];
}

export interface TemplateApplySummary {
  projectCount: number;
  taskCount: number;
  routineCount: number;
}

/**
 * A project counts itself as well as its contents: with two tasks and one routine the counts are
 * 1, 2 and 1.
 */
const summaries: ByTemplateKind<TemplateApplySummary> = {
  task: () => ({ projectCount: 0, taskCount: 1, routineCount: 0 }),
  routine: () => ({ projectCount: 0, taskCount: 0, routineCount: 1 }),
  project: ({ taskTemplates, routineTemplates }) => ({
    projectCount: 1,
    taskCount: taskTemplates.length,
    routineCount: routineTemplates.length,
  }),
};

export const summarizeTemplateApply = <Kind extends TemplateKind>(
  kind: Kind,
  payload: TemplatePayloads[Kind],
): TemplateApplySummary => summaries[kind](payload);

/** Empty for the user's own categories, because a template only contains their ids. */
export const formatTemplateCategory = (category: string | null): string =>
  LEGACY_CATEGORY_NAMES.get(category ?? "") ?? "";

export const formatTemplatePriority = (priority: TaskPriority): string => TASK_PRIORITY_LABELS[priority];

/**
 * Has the same keys as the table of clock times for routines. A part of the day that is missing
 * here would be shown as a time.
 */
const PARTS_OF_DAY: ReadonlyMap<string, string> = new Map([
  ["morning", "Morning"],
  ["afternoon", "Afternoon"],
  ["evening", "Evening"],
  ["anytime", "Any time"],
]);

/**
 * The words are looked up first, because resolving would turn "evening" into "18:00". Other values
 * are shown as a time: "07:30" gives "7:30 AM", and unreadable text gives the time for 09:00.
 */
export const formatTemplateTimeOfDay = (time: string): string =>
  PARTS_OF_DAY.get(time) ?? formatTime24(resolveRoutineClockTime(time));

/**
 * 0 needs its own case, as it would otherwise read as a number of days; 1 gives "In 1 day".
 */
const dueIn = (days: number) => (days === 0 ? "Today" : `In ${counted(days, "day")}`);

/**
 * The prefix keeps the ids of several tasks in one project apart. With the prefix "preview-task-4"
 * the item's id is "preview-task-4-task".
 */
function buildTaskPreviewItem(task: TaskTemplatePayload, prefix: string): TemplatePreviewItem {
  const { taskDescription: subtitle, defaultDueOffsetDays: offset, subtasks } = task;
  // An empty value marks a row to leave out. That covers a missing due offset, an empty list of
  // tags and a category without a built-in name.
  const details = [
    { label: "Category", value: formatTemplateCategory(task.category) },
    { label: "Priority", value: formatTemplatePriority(task.priority) },
    { label: "Due", value: offset === null ? "" : dueIn(offset) },
    { label: "Tags", value: task.tags.join(", ") },
  ];
  // The label and the children are added together, so a heading for subtasks never appears without
  // its list.
  return {
    id: `${prefix}-task`,
    title: task.taskTitle,
    ...(subtitle !== null && { subtitle }),
    details: details.filter(({ value }) => value !== ""),
    ...(subtasks.length > 0 && {
      childrenLabel: `${msg("Sub tasks")} (${subtasks.length})`,
      children: subtasks.map(({ text }, index) => ({ id: `${prefix}-subtask-${index}`, title: text })),
    }),
  };
}

/**
 * The ids come from the caller, because a single routine and a routine in a project use different
 * patterns. Children are numbered by position, not by the order field of the step.
 */
const buildRoutinePreviewItem = (
  routine: RoutineTemplatePayload,
  id: string,
  stepPrefix: string,
): TemplatePreviewItem => ({
  id,
  title: routine.routineTitle,
  details: [{ label: msg("Time"), value: formatTemplateTimeOfDay(routine.timeOfDay) }],
  ...(routine.steps.length > 0 && { childrenLabel: `Steps (${routine.steps.length})` }),
  children: routine.steps.map(({ text }, index) => ({ id: `${stepPrefix}-${index}`, title: text })),
});

const sections: ByTemplateKind<TemplatePreviewSection[]> = {
  task: (task) => [{ id: "task", title: msg("Task"), items: [buildTaskPreviewItem(task, "preview")] }],
  routine: (routine) => [
    {
      id: "routine",
      title: msg("Routine"),
      items: [buildRoutinePreviewItem(routine, "preview-routine", "preview-step")],
    },
  ],
  // Builds all three sections first and removes the empty ones at the end. The project section has
  // one item, so it stays in any case.
  project({ projectTitle: title, projectDescription: subtitle, taskTemplates, routineTemplates }) {
    const project = { id: "preview-project", title, ...(subtitle !== null && { subtitle }) };
    // toSorted returns a copy, so the payload keeps its own order. Tasks with equal order numbers
    // stay in the sequence they had.
    const tasks = taskTemplates
      .toSorted((one, other) => one.order - other.order)
      .map((task) => buildTaskPreviewItem(task, `preview-task-${task.order}`));
    // Routines in a project have no order number, so their position in the list makes the ids.
    const routines = routineTemplates.map((routine, index) =>
      buildRoutinePreviewItem(routine, `preview-routine-${index}`, `preview-routine-${index}-step`),
    );
    return [
      { id: "project", title: "Project", items: [project] },
      { id: "project-tasks", title: msg("Tasks in this project"), items: tasks },
      { id: "project-routines", title: "Routines", items: routines },
    ].filter(({ items }) => items.length > 0);
  },
};

export const buildTemplatePreviewSections = <Kind extends TemplateKind>(
  kind: Kind,
  payload: TemplatePayloads[Kind],
): TemplatePreviewSection[] => sections[kind](payload);

/**
 * The first label is there even for a count of 0, such as a project without tasks. Subtasks and
 * routines are mentioned only if there are some.
 */
const stats: ByTemplateKind<string[]> = {
  task: ({ subtasks }) => ["1 task", ...(subtasks.length > 0 ? [counted(subtasks.length, "sub task")] : [])],
  routine: ({ timeOfDay, steps }) => [formatTemplateTimeOfDay(timeOfDay), counted(steps.length, "step")],
  project: ({ taskTemplates, routineTemplates }) => [
    counted(taskTemplates.length, "task"),
    ...(routineTemplates.length > 0 ? [counted(routineTemplates.length, "routine")] : []),
  ],
};

export const getTemplateStatLabels = <Kind extends TemplateKind>(
  kind: Kind,
  payload: TemplatePayloads[Kind],
): string[] => stats[kind](payload);
