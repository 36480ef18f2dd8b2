import { ALL_WEEKDAYS, DEFAULT_WEEKDAYS } from "@shared/common/weekdays";
import { msg } from "@shared/i18n/msg";
import type { Routine, RoutineStep } from "@shared/productivity/routines";
import { areFormNumberArraysEqual } from "../../kit/fields/forms";
import { duplicateTitle } from "../../kit/library/duplicate-title";
import { type ItemValues, itemValuesOf } from "../library/item-form";
import { editableLines } from "../library/steps-field";
import {
  filledLines,
  mergeSubItems,
  newSubItemLine,
  type SubItemLine,
  sortByOrder,
  subItemLines,
} from "../library/sub-items";
import type { CreateRoutinePayload } from "./requests";

export interface RoutineValues extends ItemValues, Pick<Routine, "timeOfDay" | "daysOfWeek"> {
  steps: SubItemLine[];
}

/** Stored in English, whatever the language. */
const DEFAULT_ROUTINE_STEPS = ["Stretch", "Shower", "Plan the day"];
const ONLY_STEP = "Complete routine";

export const routineValuesOf = (routine: Routine | null): RoutineValues => ({
  ...itemValuesOf(routine),
  timeOfDay: routine?.timeOfDay ?? "07:00",
  daysOfWeek: routine?.daysOfWeek.toSorted() ?? DEFAULT_WEEKDAYS,
  steps: editableLines(routine ? subItemLines(routine.steps) : DEFAULT_ROUTINE_STEPS.map(newSubItemLine)),
});

/** A new routine needs at least one step. */
export function parseRoutineSteps(lines: readonly SubItemLine[]) {
  const titles = filledLines(lines).map(({ title }) => title);
  return (titles.length > 0 ? titles : [ONLY_STEP]).map((title, order) => ({ title, order, durationMinutes: 0 }));
}

export const mergeRoutineSteps = (existing: readonly RoutineStep[], lines: readonly SubItemLine[]): RoutineStep[] =>
  mergeSubItems(existing, lines, { durationMinutes: 0 });

export function buildDuplicateRoutinePayload(routine: Routine): CreateRoutinePayload {
  const { title, description, daysOfWeek, timeOfDay } = routine;
  const steps = sortByOrder(routine.steps).map((step, order) => ({
    title: step.title,
    durationMinutes: step.durationMinutes,
    order,
  }));
  return { title: duplicateTitle(title), description, daysOfWeek, timeOfDay, steps };
}

export const ROUTINE_CUSTOM_DAYS = "custom";

export const SCHEDULE_PRESETS = [
  { value: "daily", label: msg("Every day"), days: ALL_WEEKDAYS },
  { value: "weekdays", label: msg("Weekdays"), days: DEFAULT_WEEKDAYS },
  { value: "weekends", label: msg("Weekends"), days: [0, 6] },
];

export const resolveRoutineSchedulePreset = (days: readonly number[]): string =>
  SCHEDULE_PRESETS.find((preset) => areFormNumberArraysEqual(preset.days, days))?.value ?? ROUTINE_CUSTOM_DAYS;
