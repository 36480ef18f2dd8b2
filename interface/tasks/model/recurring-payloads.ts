import { clamp } from "@shared/common/clamp";
import type { LifeContext } from "@shared/common/life-context";
import type { SharingVisibility } from "@shared/common/sharing";
import { DEFAULT_WEEKDAYS } from "@shared/common/weekdays";
import type {
  CreateRecurringTaskRequest,
  RecurrenceFrequency,
  RecurringTask,
  UpdateRecurringTaskRequest,
} from "@shared/productivity/recurring-tasks";
import type { ReminderOffset } from "@shared/productivity/task-reminders";
import type { TaskPriority } from "@shared/productivity/tasks";
import { addDays, dayKeyFromDate, parseDayKey } from "../../kit/dates/days";
import { validateScheduleDays } from "../../kit/fields/forms";
import { resolveTaskCategoryUuid, type TaskCategoryDisplay } from "./categories";
import { normalizeDueTimeHm, splitDueDate, toDueInstant } from "./due-dates";
import { parseTags, type TaskFormValues } from "./form-values";

export interface RecurringTaskFormInput {
  title: string;
  description: string | null;
  frequency: RecurrenceFrequency;
  interval: number | string;
  daysOfWeek: readonly number[];
  /** The first day as a day key, or "" for today. */
  dueDate: string;
  dueTime: string;
  showDueTime?: boolean;
  category?: string;
  priority?: TaskPriority;
  tagsText?: string;
  reminderMinutesBefore?: ReminderOffset;
}

type Categories = readonly TaskCategoryDisplay[];

export const REPEAT_INTERVAL_MAX = 99;

export function normalizeRecurringInterval(value: number | string): number {
  const interval = Math.floor(Number(value));
  return Number.isFinite(interval) ? clamp(interval, 1, REPEAT_INTERVAL_MAX) : 1;
}

export const validateRecurringScheduleDays = (frequency: RecurrenceFrequency, daysOfWeek: readonly number[]) =>
  frequency === "weekly" ? validateScheduleDays(daysOfWeek, "recurring task") : null;

export const buildPersonalRecurringTaskPayload = (
  input: RecurringTaskFormInput,
  lifeContext: LifeContext,
  categories: Categories,
): CreateRecurringTaskRequest => ({ ...buildNewRule(input, categories), lifeContext });

export const buildTeamRecurringTaskPayload = (
  input: RecurringTaskFormInput,
  visibility: SharingVisibility,
  sharedWithUserIds: string[],
  categories: Categories,
) => ({
  ...buildNewRule(input, categories),
  visibility,
  sharedWithUserIds: visibility === "restricted" ? sharedWithUserIds : [],
});

export const buildRecurringFromForm = (values: TaskFormValues, lifeContext: LifeContext, categories: Categories) =>
  buildPersonalRecurringTaskPayload(
    {
      ...values,
      frequency: values.recurrenceFrequency,
      interval: values.recurrenceInterval,
      daysOfWeek: values.recurrenceDaysOfWeek,
      reminderMinutesBefore: values.dueDate ? values.reminderMinutesBefore : null,
    },
    lifeContext,
    categories,
  );

export function recurringTaskToFormInput(stored: RecurringTask): RecurringTaskFormInput {
  const next = splitDueDate(stored.nextDueDate);
  return {
    title: stored.title,
    description: stored.description ?? "",
    frequency: stored.frequency,
    interval: stored.interval,
    daysOfWeek: daysOf(stored),
    dueDate: next.date,
    dueTime: stored.dueTime || next.time,
    category: stored.category,
    priority: stored.priority,
    tagsText: stored.tags.join(", "),
    reminderMinutesBefore: stored.reminderMinutesBefore ?? null,
  };
}

/** Only includes the next due date if the schedule has changed, so that a new title doesn't move it. */
export function buildUpdateRecurringTaskPayload(
  input: RecurringTaskFormInput,
  stored: RecurringTask,
  categories: Categories,
): UpdateRecurringTaskRequest {
  // An existing interval may be longer than the form allows.
  const kept = input.interval === stored.interval && { interval: stored.interval };
  const rule = { ...buildRule(input, categories), ...kept };
  const storedDay = splitDueDate(stored.nextDueDate).date;
  const day = input.dueDate || storedDay;
  const rescheduled = day !== storedDay || describeSchedule(rule) !== describeSchedule(stored);
  const { reminderMinutesBefore } = input;
  return {
    ...rule,
    ...(input.tagsText === "" && stored.tags.length > 0 && { tags: [] }),
    ...(reminderMinutesBefore !== undefined && { reminderMinutesBefore }),
    ...(rescheduled && { nextDueDate: firstDueDate(day, rule) }),
  };
}

type Schedule = Pick<RecurringTask, "frequency" | "interval" | "dueTime" | "daysOfWeek">;

/** Days only matter for weekly schedules. */
const daysOf = ({ frequency, daysOfWeek = [] }: Schedule) =>
  frequency === "weekly" ? daysOfWeek.toSorted((one, other) => one - other) : [];

const describeSchedule = (schedule: Schedule) =>
  [schedule.frequency, schedule.interval, schedule.dueTime, ...daysOf(schedule)].join();

/** A weekly rule begins on the first of its weekdays that isn't before the start. */
function firstDueDate(startDay: string, { daysOfWeek, dueTime }: Pick<Schedule, "daysOfWeek" | "dueTime">): string {
  const start = parseDayKey(startDay);
  const wait = daysOfWeek?.map((weekday) => (weekday - start.getDay() + 7) % 7) ?? [0];
  return toDueInstant(dayKeyFromDate(addDays(start, Math.min(...wait))), dueTime);
}

function buildNewRule(input: RecurringTaskFormInput, categories: Categories) {
  const rule = buildRule(input, categories);
  return {
    ...rule,
    reminderMinutesBefore: input.reminderMinutesBefore ?? null,
    nextDueDate: firstDueDate(input.dueDate || dayKeyFromDate(new Date()), rule),
  };
}

function buildRule(input: RecurringTaskFormInput, categories: Categories) {
  const { frequency, daysOfWeek, priority, tagsText } = input;
  return {
    title: input.title.trim(),
    description: input.description?.trim() || null,
    frequency,
    interval: normalizeRecurringInterval(input.interval),
    ...(frequency === "weekly" && { daysOfWeek: [...(daysOfWeek.length > 0 ? daysOfWeek : DEFAULT_WEEKDAYS)] }),
    dueTime: normalizeDueTimeHm(input.showDueTime === false ? "" : input.dueTime),
    ...(priority && { priority }),
    ...(tagsText && { tags: parseTags(tagsText) }),
    category: resolveTaskCategoryUuid(input.category, categories),
  };
}
