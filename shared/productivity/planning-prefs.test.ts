/*
 * Checks the limits and key formats of planning updates, the clean-up of a month's plan, and when
 * preferences count as empty.
 */
import { expect, it } from "vitest";
import {
  DEFAULT_PLANNING_PREFS,
  isEmptyPlanningPrefs,
  normalizeMonthlyPlan,
  updatePlanningPrefsRequestSchema,
} from "./planning-prefs";

const ID = "11111111-1111-1111-1111-111111111111";

// Reflections are keyed by day and plans by month, so swapping the two key formats is refused. An
// empty update is valid.
it.each([
  [{}, true],
  [{ reflections: { "2026-03-12": "Calm" } }, true],
  [{ reflections: { "2026-03": "Calm" } }, false],
  [{ monthlyPlans: { "2026-03": { note: "Ship" } } }, true],
  [{ monthlyPlans: { "2026-03-12": {} } }, false],
])("checks a planning update by day and by month: %o", (update, accepted) => {
  expect(updatePlanningPrefsRequestSchema.safeParse(update).success).toBe(accepted);
});

it("says how many focus goals there may be", () => {
  const refusal = updatePlanningPrefsRequestSchema.safeParse({ focusGoalIds: Array(4).fill(ID) }).error;
  expect(refusal?.issues.map((issue) => issue.message)).toEqual(["Choose up to three focus goals"]);
});

it("stores only the parts of a month's plan that have content", () => {
  expect(normalizeMonthlyPlan(undefined)).toEqual({});
  // The empty list and the blank note disappear instead of being kept as empty values.
  expect(normalizeMonthlyPlan({ focusGoalIds: [], priorityTaskIds: [ID], note: "  " })).toEqual({
    priorityTaskIds: [ID],
  });
  expect(normalizeMonthlyPlan({ note: " Ship " })).toEqual({ note: "Ship" });
});

// A reflection with empty text still counts as content, because the check looks at the keys and
// not at the values.
it.each([
  [{}, true],
  [{ morningCutoffHour: 11 }, false],
  [{ reflections: { "2026-03-12": "" } }, false],
])("preferences with %o are empty: %s", (change, empty) => {
  expect(isEmptyPlanningPrefs({ ...DEFAULT_PLANNING_PREFS, ...change })).toBe(empty);
});
