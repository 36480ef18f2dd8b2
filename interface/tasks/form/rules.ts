import { msg } from "@shared/i18n/msg";
import type { RecurrenceFrequency } from "@shared/productivity/recurring-tasks";
import type { TaskSubtask } from "@shared/productivity/tasks";
import { isSharingStateUnchanged } from "../../core/teams/sharing/share-access";
import { buildTeamSharingPayload, validateTeamSharingState } from "../../core/teams/sharing/state";
import { areFormNumberArraysEqual, normalizeFormString, validateProductivityTitleError } from "../../kit/fields/forms";
import type { TaskFormValues } from "../model/form-values";

export type TaskFormPatch = Partial<TaskFormValues>;

export interface TaskFormFieldProps {
  values: TaskFormValues;
  onPatch: (patch: TaskFormPatch) => void;
}

export function applyTaskFormValuesPatch(current: TaskFormValues, patch: TaskFormPatch): TaskFormValues {
  const next = { ...current, ...patch };
  if (patch.sharedWithUserIds) {
    next.editorUserIds = next.editorUserIds.filter((userId) => next.sharedWithUserIds.includes(userId));
  }
  if (!patch.visibility) {
    return next;
  }
  // Remove an assignee that the form no longer shows. They could otherwise edit the task.
  return {
    ...next,
    ...buildTeamSharingPayload(next),
    assigneeId: patch.visibility === "public" ? next.assigneeId : null,
  };
}

export const shouldClearTaskFormSharingError = (patch: TaskFormPatch): boolean =>
  Boolean(patch.visibility || patch.sharedWithUserIds || patch.memberAccess || patch.editorUserIds);

type SubmitDecision = { kind: "title-error" | "sharing-error"; message: string } | { kind: "submit" };

export function resolveTaskFormSubmitDecision(values: TaskFormValues, isTeam: boolean): SubmitDecision {
  const titleError = validateProductivityTitleError(values.title, msg("task"));
  if (titleError) {
    return { kind: "title-error", message: titleError };
  }
  const sharingError = isTeam && validateTeamSharingState(values);
  return sharingError ? { kind: "sharing-error", message: sharingError } : { kind: "submit" };
}

const TEXT_FIELDS = ["title", "description", "estimateHours", "tagsText"] as const;
const CHOSEN_FIELDS = [
  "status",
  "priority",
  "category",
  "assigneeId",
  "dueDate",
  "dueTime",
  "showDueTime",
  "reminderMinutesBefore",
  "makeRecurring",
  "recurrenceFrequency",
  "recurrenceInterval",
  "projectId",
  "channelId",
] as const;

const areChecklistItemsEqual = (a: readonly TaskSubtask[], b: readonly TaskSubtask[]) =>
  a.length === b.length &&
  a.every(({ text, done, order }, at) => text === b[at]?.text && done === b[at].done && order === b[at].order);

export const isTaskFormDirty = (current: TaskFormValues, baseline: TaskFormValues): boolean =>
  TEXT_FIELDS.some((field) => normalizeFormString(current[field]) !== normalizeFormString(baseline[field])) ||
  CHOSEN_FIELDS.some((field) => current[field] !== baseline[field]) ||
  !areChecklistItemsEqual(current.checklistItems, baseline.checklistItems) ||
  !areFormNumberArraysEqual(current.recurrenceDaysOfWeek, baseline.recurrenceDaysOfWeek) ||
  !isSharingStateUnchanged(current, baseline);

type RepeatChoice = RecurrenceFrequency | "never";

export const resolveTaskFormRepeatValue = (values: TaskFormValues): RepeatChoice =>
  values.makeRecurring ? values.recurrenceFrequency : "never";

export const taskFormRepeatPatch = (choice: RepeatChoice): TaskFormPatch =>
  choice === "never" ? { makeRecurring: false } : { makeRecurring: true, recurrenceFrequency: choice };

export const taskFormMoreHasContent = ({ makeRecurring, estimateHours, tagsText, checklistItems }: TaskFormValues) =>
  makeRecurring || [estimateHours, tagsText, ...checklistItems.map((item) => item.text)].some((text) => text.trim());

/** The fields that a recurring task can't store. */
export const hasFieldsLostToRepeat = ({ makeRecurring, projectId, estimateHours, checklistItems }: TaskFormValues) =>
  makeRecurring && (projectId !== null || estimateHours.trim() !== "" || checklistItems.length > 0);
