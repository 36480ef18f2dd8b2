import { t } from "../../base/i18n";
import { dayKeyFromDate } from "../../kit/dates/days";

/** The largest number of focus goals, and of priorities, for a month. */
export const MONTHLY_PLAN_SLOT_LIMIT = 3;

/** The local month, such as "2026-03". */
export const monthKeyFromDate = (date: Date): string => dayKeyFromDate(date).slice(0, -3);

/** Returns the same list if it is full. */
export function monthlyFocusGoalToggle(
  focusGoalIds: readonly string[],
  goalId: string,
  limit = MONTHLY_PLAN_SLOT_LIMIT,
): string[] {
  if (focusGoalIds.includes(goalId)) {
    return focusGoalIds.filter((id) => id !== goalId);
  }
  return focusGoalIds.length < limit ? [...focusGoalIds, goalId] : [...focusGoalIds];
}

export const formatMonthlySlotCount = (selected: number, limit = MONTHLY_PLAN_SLOT_LIMIT): string =>
  t("{{done}} of {{total}}", { done: selected, total: limit });
