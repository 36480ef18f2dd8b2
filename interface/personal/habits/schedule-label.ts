import type { Habit } from "@shared/productivity/habits";
import { t } from "../../base/i18n";
import { formatDaysOfWeek } from "../../kit/dates/weekdays";

export const formatHabitTargetLabel = (count: number): string => (count > 1 ? `${count} times a day` : t("Once a day"));

export function formatHabitScheduleLabel(habit: Pick<Habit, "frequency" | "daysOfWeek" | "targetCount">): string {
  const { frequency, daysOfWeek, targetCount } = habit;
  if (frequency === "daily") {
    return targetCount > 1 ? formatHabitTargetLabel(targetCount) : t("Every day");
  }
  const times = targetCount > 1 && `${targetCount} times a week`;
  return [times, formatDaysOfWeek(daysOfWeek)].filter(Boolean).join(" · ") || t("Weekly");
}
