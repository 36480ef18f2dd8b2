import { t } from "../../base/i18n";
import { dayKeyFromDate } from "../../kit/dates/days";

/** Of a month's focus goals, and of its priorities. The record would hold five. */
export const MONTHLY_PLAN_SLOT_LIMIT = 3;

/** The local month, written "2026-03". */
export const monthKeyFromDate = (date: Date): string => dayKeyFromDate(date).slice(0, -3);

/** A full list comes back as it was. */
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
