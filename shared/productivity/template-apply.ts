/*
 * Turns a template's payload and the user's choices into the requests that create a task, a
 * routine or a project. The form starts with the default customization, the edited customization
 * is merged into the payload, and the build functions map the merged payload to a request. The
 * first two steps pick their function from a table by the template's kind, while each kind has its
 * own build function. Nothing is sent from here, and the payloads that are passed in are not
 * changed.
 */
import type { LifeContext } from "../common/life-context";
import type { SharingVisibility } from "../common/sharing";
import { ALL_WEEKDAYS, DEFAULT_WEEKDAYS } from "../common/weekdays";
import type { CreateProjectRequest } from "./projects";
import type { CreateRoutineRequest } from "./routines";
import type { CreateTaskRequest, TaskPriority } from "./tasks";
import {
  type ByTemplateKind,
  type ProjectTemplatePayload,
  type RoutineTemplatePayload,
  resolveRoutineClockTime,
  type TaskTemplatePayload,
  type TemplatePayloads,
} from "./template-content";
import type { TemplateKind } from "./templates";

/** The user's changes to a template before it is applied. Missing fields keep the template's value, null removes it. */
export interface TemplateCustomization {
  /**
   * The general title and description are filled in for the form, but the merge below reads only
   * the fields that name a kind, such as taskTitle. A change made only here doesn't reach the
   * request.
   */
  title?: string;
  description?: string | null;
  taskTitle?: string;
  taskDescription?: string | null;
  /**
   * 0 makes the task due on the day it is applied, and null creates it without a due date.
   */
  defaultDueOffsetDays?: number | null;
  priority?: TaskPriority;
  routineTitle?: string;
  projectTitle?: string;
  projectDescription?: string | null;
  /** The `order` numbers of the tasks to create. */
  includedTaskOrders?: number[] | null;
  // Only for templates that are applied in a team.
  projectId?: string | null;
  visibility?: SharingVisibility;
  sharedWithUserIds?: string[];
}

/** The template's name and description in the list. */
interface Shown {
  /**
   * Null or a missing value falls back to the payload's own text, but an empty string is kept.
   */
  title?: string | null;
  description?: string | null;
}

/**
 * The title and the title of the kind start with the same text, so that the form can show either
 * one. The same goes for the descriptions of tasks and projects.
 */
const defaults: ByTemplateKind<TemplateCustomization, [shown: Shown]> = {
  task(payload, shown) {
    const title = shown.title ?? payload.taskTitle;
    const description = shown.description ?? payload.taskDescription;
    const { defaultDueOffsetDays, priority } = payload;
    return { title, taskTitle: title, description, taskDescription: description, defaultDueOffsetDays, priority };
  },
  // The content of a routine has no description, so without a listed one it becomes null.
  routine(payload, shown) {
    const title = shown.title ?? payload.routineTitle;
    return { title, routineTitle: title, description: shown.description ?? null };
  },
  project(payload, shown) {
    const title = shown.title ?? payload.projectTitle;
    const description = shown.description ?? payload.projectDescription;
    // Lists the order of each task, so the form starts with all tasks selected.
    const includedTaskOrders = payload.taskTemplates.map((task) => task.order);
    return { title, projectTitle: title, description, projectDescription: description, includedTaskOrders };
  },
};

export const createDefaultTemplateCustomization = <Kind extends TemplateKind>(
  kind: Kind,
  payload: TemplatePayloads[Kind],
  shown: Shown = {},
): TemplateCustomization => defaults[kind](payload, shown);

/**
 * Uses || because a title that is empty after trimming must fall back too: " Write " gives
 * "Write", and "   " keeps the template's title.
 */
const titleOr = (own: string, chosen: string | undefined) => chosen?.trim() || own;
/**
 * Only undefined keeps the template's value. With ?? instead, null could no longer remove a
 * description or a due offset.
 */
const valueOr = <Value>(own: Value, chosen: Value | undefined) => (chosen === undefined ? own : chosen);

/**
 * Each function copies the payload and replaces only the fields that the user can change, so tags,
 * subtasks and steps are the same arrays as in the template and must not be modified in place.
 */
const merges: {
  [Kind in TemplateKind]: (payload: TemplatePayloads[Kind], chosen: TemplateCustomization) => TemplatePayloads[Kind];
} = {
  task: (payload, chosen) => ({
    ...payload,
    taskTitle: titleOr(payload.taskTitle, chosen.taskTitle),
    taskDescription: valueOr(payload.taskDescription, chosen.taskDescription),
    priority: chosen.priority ?? payload.priority,
    defaultDueOffsetDays: valueOr(payload.defaultDueOffsetDays, chosen.defaultDueOffsetDays),
  }),
  routine: (payload, chosen) => ({ ...payload, routineTitle: titleOr(payload.routineTitle, chosen.routineTitle) }),
  // Tasks are matched by their order number, not by their position. A missing or null list makes
  // the optional call undefined, and ?? true then keeps each task; an empty list makes it false
  // and removes them all.
  project: (payload, chosen) => ({
    ...payload,
    projectTitle: titleOr(payload.projectTitle, chosen.projectTitle),
    projectDescription: valueOr(payload.projectDescription, chosen.projectDescription),
    taskTemplates: payload.taskTemplates.filter(({ order }) => chosen.includedTaskOrders?.includes(order) ?? true),
  }),
};

/**
 * The type parameter ties the payload to the kind, so a caller gets back the same payload type
 * that it passed in. Call this before a build function, as those don't know about customizations.
 */
export const mergeTemplatePayloadWithCustomization = <Kind extends TemplateKind>(
  kind: Kind,
  payload: TemplatePayloads[Kind],
  customization: TemplateCustomization,
): TemplatePayloads[Kind] => merges[kind](payload, customization);

/** Midnight in local time, like all due dates without a time. */
export const computeDueDateFromOffsetDays = (days: number, from = new Date()): string =>
  new Date(from.getFullYear(), from.getMonth(), from.getDate() + days).toISOString();

/** Monday to Friday, or all days if the routine is applied on a weekend. */
export const resolveRoutineDaysOfWeekForApply = (from = new Date()): number[] =>
  DEFAULT_WEEKDAYS.includes(from.getDay()) ? [...DEFAULT_WEEKDAYS] : [...ALL_WEEKDAYS];

/** The category is sent unchanged, even if it is a key that the service doesn't know. */
export function buildCreateTaskFromTemplatePayload(
  payload: TaskTemplatePayload,
  lifeContext: LifeContext,
  { projectId, referenceDate }: { projectId?: string | null; referenceDate?: Date } = {},
): CreateTaskRequest {
  // Null means that the field is left out of the request. The checks compare with null and not for
  // truthiness, because an empty description and an offset of 0 must still be sent.
  const { taskDescription: description, defaultDueOffsetDays: offset } = payload;
  // Spreading false adds no key, which is how the optional fields disappear; an empty project id
  // is dropped like null. With an offset of 2 and a reference date of 12 March 16:30, the due date
  // is local midnight on 14 March, written in UTC. Days past the end of a month roll over into the
  // next one.
  return {
    title: payload.taskTitle,
    lifeContext,
    ...(description !== null && { description }),
    categoryId: payload.category,
    status: "todo",
    priority: payload.priority,
    tags: payload.tags,
    ...(projectId && { projectId }),
    ...(offset !== null && { dueDate: computeDueDateFromOffsetDays(offset, referenceDate) }),
  };
}

/**
 * Template steps have no duration, so each gets 0 minutes. The reference date decides the
 * weekdays, and without one the current date is used.
 */
export const buildCreateRoutineFromTemplatePayload = (
  payload: RoutineTemplatePayload,
  { referenceDate }: { referenceDate?: Date } = {},
): CreateRoutineRequest => ({
  title: payload.routineTitle,
  daysOfWeek: resolveRoutineDaysOfWeekForApply(referenceDate),
  timeOfDay: resolveRoutineClockTime(payload.timeOfDay),
  steps: payload.steps.map(({ text, order }) => ({ title: text, order, durationMinutes: 0 })),
});

/**
 * Covers only the project itself; its tasks and routines need requests of their own. Unlike in a
 * task's request, a null description is passed on as null.
 */
export const buildCreateProjectFromTemplatePayload = (
  { projectTitle: title, projectDescription: description, projectColor: color }: ProjectTemplatePayload,
  lifeContext: LifeContext,
): CreateProjectRequest => ({ title, description, color, lifeContext });
