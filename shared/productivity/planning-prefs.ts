/*
 * Defines a user's planning preferences, the update request for them and two helpers that decide
 * what counts as content. Reflections are stored by day and plans by month, with the same length
 * limit for both kinds of text. Callers can tidy a plan with the normalizer, but the emptiness
 * check does not do so itself.
 */
import { z } from "zod";
import { dayKey, id, text } from "../common/fields";

export const MAX_PLANNING_TEXT_LENGTH = 2000;
export const MAX_BACKLOG_TASKS = 100;

const note = text(0, MAX_PLANNING_TEXT_LENGTH);
/**
 * The anchors make the whole key match, so "2026-03" passes and the day key "2026-03-12" doesn't.
 */
const monthKey = z.string().regex(/^\d{4}-\d{2}$/);

export const monthlyPlanSchema = z
  .object({
    focusGoalIds: z.array(id).max(5),
    priorityTaskIds: z.array(id).max(5),
    backlogTaskIds: z.array(id).max(MAX_BACKLOG_TASKS),
    note,
  })
  .partial();
export type MonthlyPlan = z.infer<typeof monthlyPlanSchema>;

export const planningReflectionsSchema = z.record(dayKey, note);
export const monthlyPlansSchema = z.record(monthKey, monthlyPlanSchema);

/**
 * Applies to the general focus goals. The plan of a single month has its own limit of five.
 */
export const MAX_FOCUS_GOALS = 3;

export const planningPrefsSchema = z.object({
  /** The hour at which the morning ends. */
  morningCutoffHour: z.int().min(0).max(23),
  focusGoalIds: z.array(id).max(MAX_FOCUS_GOALS),
  reflections: planningReflectionsSchema,
  monthlyPlans: monthlyPlansSchema,
});
export type PlanningPrefs = z.infer<typeof planningPrefsSchema>;

/** The service merges the maps by key, and the plan of a month by field. */
export const updatePlanningPrefsRequestSchema = planningPrefsSchema
  .extend({ focusGoalIds: z.array(id).max(MAX_FOCUS_GOALS, { error: "Choose up to three focus goals" }) })
  .partial();

/** `morningCutoffHour` is the default value of the service. */
export const DEFAULT_PLANNING_PREFS: PlanningPrefs = {
  morningCutoffHour: 12,
  focusGoalIds: [],
  reflections: {},
  monthlyPlans: {},
};

/** Removes empty entries. */
export function normalizeMonthlyPlan(plan: MonthlyPlan | null | undefined): MonthlyPlan {
  // Starts from an empty object, so a missing plan gives `{}` and unknown keys are not carried
  // over.
  const normalized: MonthlyPlan = {};
  for (const list of ["focusGoalIds", "priorityTaskIds", "backlogTaskIds"] as const) {
    const ids = plan?.[list];
    if (ids?.length) {
      // The array is passed on as it is, not copied, so the result shares it with the given plan.
      normalized[list] = ids;
    }
  }
  const trimmed = plan?.note?.trim();
  if (trimmed) {
    normalized.note = trimmed;
  }
  return normalized;
}

export const isEmptyPlanningPrefs = (prefs: PlanningPrefs): boolean =>
  prefs.focusGoalIds.length === 0 &&
  Object.keys(prefs.reflections).length === 0 &&
  Object.keys(prefs.monthlyPlans).length === 0 &&
  prefs.morningCutoffHour === DEFAULT_PLANNING_PREFS.morningCutoffHour;
