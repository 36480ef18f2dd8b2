import type { Goal, GoalMilestone } from "@shared/productivity/goals";
import { percentDone } from "../../base/percent-done";
import { dayKeyFromDate, parseDayKey } from "../../kit/dates/days";
import { shortDay } from "../../kit/dates/names";
import { mergeSubItems, type SubItemLine } from "../library/sub-items";

type GoalProgress = Pick<Goal, "status" | "progressPercent">;

export const isGoalComplete = ({ status, progressPercent }: GoalProgress): boolean =>
  status === "completed" || progressPercent >= 100;

export const isGoalActive = (goal: GoalProgress): boolean => goal.status === "active" && !isGoalComplete(goal);

export type GoalListTab = "active" | "completed";

export const parseGoalListTab = (raw: string | null | undefined): GoalListTab =>
  raw === "completed" ? "completed" : "active";

export const filterGoalsByTab = (goals: readonly Goal[], tab: GoalListTab): Goal[] =>
  goals.filter((goal) => isGoalComplete(goal) === (tab === "completed"));

export const isoToDateInput = (iso: string | null | undefined): string => (iso ? dayKeyFromDate(new Date(iso)) : "");

/** Noon, so that it is the same day in neighbouring time zones. */
export const targetDateToIso = (dateInput: string): string | undefined =>
  dateInput ? parseDayKey(dateInput).toISOString() : undefined;

export const targetDateToIsoOrNull = (dateInput: string): string | null => targetDateToIso(dateInput) ?? null;

export const formatGoalTargetLabel = (iso: string | null | undefined, now = new Date()): string | null =>
  iso ? shortDay(new Date(iso), now) : null;

export const countDoneMilestones = (milestones: readonly GoalMilestone[]): number =>
  milestones.filter(({ done }) => done).length;

export const mergeMilestoneTitles = (existing: readonly GoalMilestone[], lines: readonly SubItemLine[]) =>
  mergeSubItems(existing, lines, { done: false });

/** Milestones and progress are always sent together. `emptyPercent` is the progress if there are no milestones. */
export const milestonesPatch = (milestones: GoalMilestone[], emptyPercent: number) => ({
  milestones,
  progressPercent:
    milestones.length > 0 ? percentDone(countDoneMilestones(milestones), milestones.length) : emptyPercent,
});

export const milestoneToggleKey = (goalId: string, milestoneId: string): string => `${goalId}:${milestoneId}`;
