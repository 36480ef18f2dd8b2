/*
 * Rates six areas from 0 to 100 and combines them into one weighted score. A table holds the
 * weight and the rating function of each area; the main function runs the input through it and
 * returns the total along with the details. Areas without data score 0 and keep their weight, so
 * they lower the total.
 */
import { clamp } from "../common/clamp";

export interface ProductivityScoreInput {
  taskStats: { open: number; overdue: number; completedThisWeek: number };
  habitsToday: { checked: number; total: number };
  /** The current streak in days of each active habit. */
  habitStreaks: readonly number[];
  /** The active goals. */
  goals: readonly { progressPercent: number }[];
  routinesToday: { done: number; scheduled: number };
}

/** Values that give the full score. */
const WEEKLY_COMPLETIONS = 7;
const STREAK_DAYS = 14;

const toScore = (value: number) => clamp(Math.round(value), 0, 100);
/**
 * A whole of 0 gives 0 instead of a division by zero. More than the whole is capped: 10 of 7
 * completions give 100.
 */
const share = (part: number, whole: number) => (whole > 0 ? toScore((part / whole) * 100) : 0);
const mean = (values: readonly number[]) =>
  values.length > 0 ? values.reduce((sum, value) => sum + value, 0) / values.length : 0;

function taskTimeliness({ taskStats: { open, overdue, completedThisWeek } }: ProductivityScoreInput): number {
  if (open > 0) {
    // More overdue than open tasks would give a negative share, so the difference stops at 0.
    return share(Math.max(0, open - overdue), open);
  }
  // With nothing open, finishing at least one task this week earns the full score. Having no tasks
  // at all earns none.
  return overdue <= 0 && completedThisWeek > 0 ? 100 : 0;
}

/**
 * The weights add up to 1, which keeps the total on the same scale as the parts. Change them
 * together.
 */
const PARTS = [
  { key: "taskTimeliness", label: "Task timeliness", weight: 0.3, rate: taskTimeliness },
  {
    key: "weeklyVelocity",
    label: "Weekly completions",
    weight: 0.2,
    rate: ({ taskStats }: ProductivityScoreInput) => share(taskStats.completedThisWeek, WEEKLY_COMPLETIONS),
  },
  {
    key: "habitsToday",
    label: "Habits today",
    weight: 0.2,
    rate: ({ habitsToday }: ProductivityScoreInput) => share(habitsToday.checked, habitsToday.total),
  },
  {
    key: "streakConsistency",
    label: "Habit streaks",
    weight: 0.15,
    // Averages before comparing with the target, so a long streak makes up for a short one: 7 and
    // 21 days give 14, the full score.
    rate: ({ habitStreaks }: ProductivityScoreInput) => share(mean(habitStreaks), STREAK_DAYS),
  },
  {
    key: "goalProgress",
    label: "Goal progress",
    weight: 0.1,
    rate: ({ goals }: ProductivityScoreInput) => toScore(mean(goals.map((goal) => goal.progressPercent))),
  },
  {
    key: "routines",
    label: "Routines today",
    weight: 0.05,
    rate: ({ routinesToday }: ProductivityScoreInput) => share(routinesToday.done, routinesToday.scheduled),
  },
] as const;

export interface ProductivityScore {
  score: number;
  breakdown: {
    key: (typeof PARTS)[number]["key"];
    label: string;
    weight: number;
    score: number;
    weightedScore: number;
  }[];
}

export function computeProductivityScore(input: ProductivityScoreInput): ProductivityScore {
  // Takes `rate` out so that the breakdown holds plain data without functions.
  const breakdown = PARTS.map(({ rate, ...part }) => {
    const score = rate(input);
    return { ...part, score, weightedScore: score * part.weight };
  });
  return { score: toScore(breakdown.reduce((sum, part) => sum + part.weightedScore, 0)), breakdown };
}
