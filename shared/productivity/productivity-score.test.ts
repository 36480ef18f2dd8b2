/*
 * Checks the six part scores and the weighted total for typical and extreme input.
 */
import { expect, it } from "vitest";
import { computeProductivityScore, type ProductivityScoreInput } from "./productivity-score";

/**
 * A base with every count at zero. Two cases below change only what they are about.
 */
const nothing: ProductivityScoreInput = {
  taskStats: { open: 0, overdue: 0, completedThisWeek: 0 },
  habitsToday: { checked: 0, total: 0 },
  habitStreaks: [],
  goals: [],
  routinesToday: { done: 0, scheduled: 0 },
};

const busy: ProductivityScoreInput = {
  taskStats: { open: 10, overdue: 2, completedThisWeek: 7 },
  habitsToday: { checked: 3, total: 4 },
  habitStreaks: [7, 21],
  goals: [{ progressPercent: 50 }, { progressPercent: 100 }],
  routinesToday: { done: 1, scheduled: 2 },
};

// The mixed week adds up to 24 + 20 + 15 + 15 + 7.5 + 2.5 = 84. Two finished tasks give 30 + 0.2 ×
// 29 = 35.8, which rounds to 36.
it.each<[string, ProductivityScoreInput, number[], number]>([
  ["a mixed week", busy, [80, 100, 75, 100, 75, 50], 84],
  ["nothing at all", nothing, [0, 0, 0, 0, 0, 0], 0],
  [
    "two finished tasks and none open",
    { ...nothing, taskStats: { open: 0, overdue: 0, completedThisWeek: 2 } },
    [100, 29, 0, 0, 0, 0],
    36,
  ],
  [
    "more than a full score takes",
    { ...nothing, taskStats: { open: 1, overdue: 3, completedThisWeek: 10 }, habitStreaks: [30] },
    [0, 100, 0, 100, 0, 0],
    35,
  ],
])("computes the productivity score for %s", (_, input, parts, score) => {
  const result = computeProductivityScore(input);
  // The expected numbers follow the order of the parts in the breakdown.
  expect(result.breakdown.map((part) => part.score)).toEqual(parts);
  expect(result.score).toBe(score);
});
