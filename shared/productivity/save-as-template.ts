/*
 * Turns existing tasks, routines and projects into the content of templates, leaving out ids and
 * progress. Lists are sorted by their stored position and then renumbered by index, which closes
 * gaps and separates equal positions. The sorting works on copies, so the caller's records stay as
 * they were.
 */
import type { Project } from "./projects";
import type { Routine } from "./routines";
import type { Task } from "./tasks";
import type { ProjectTemplatePayload, RoutineTemplatePayload, TaskTemplatePayload } from "./template-content";

type TemplateTask = Pick<Task, "title" | "description" | "categoryId" | "priority" | "tags" | "subtasks">;

/**
 * Subtasks lose their id and their done mark, so a template starts with open ones. No due date is
 * derived from the task: the offset is null.
 */
export const taskToTemplatePayload = (task: TemplateTask): TaskTemplatePayload => ({
  taskTitle: task.title,
  taskDescription: task.description,
  category: task.categoryId,
  priority: task.priority,
  tags: task.tags,
  subtasks: task.subtasks.map(({ text, order }) => ({ text, order })),
  defaultDueOffsetDays: null,
});

/** Numbers the steps from 0, because a routine can have negative positions and a template can't. */
export const routineToTemplatePayload = (
  routine: Pick<Routine, "title" | "timeOfDay" | "steps">,
): RoutineTemplatePayload => ({
  routineTitle: routine.title,
  timeOfDay: routine.timeOfDay,
  steps: routine.steps
    .toSorted((one, other) => one.order - other.order)
    .map(({ title }, order) => ({ text: title, order })),
});

/**
 * Tasks at positions 5, 1 and 1 are numbered 2, 0 and 1. Routines are not collected, so that list
 * is empty.
 */
export const projectToTemplatePayload = (
  project: Pick<Project, "title" | "description" | "color">,
  tasks: readonly (TemplateTask & Pick<Task, "position">)[],
): ProjectTemplatePayload => ({
  projectTitle: project.title,
  projectDescription: project.description,
  projectColor: project.color,
  taskTemplates: tasks
    .toSorted((one, other) => one.position - other.position)
    .map((task, order) => ({ ...taskToTemplatePayload(task), order })),
  routineTemplates: [],
});
