import { ALL_WEEKDAYS, DEFAULT_WEEKDAYS } from "@shared/common/weekdays";
import { t } from "../../base/i18n";
import { WEEKDAY_LABELS } from "./names";

const ascending = (days: readonly number[]) => [...days].sort((a, b) => a - b);

export const toggleWeekday = (days: readonly number[], day: number): number[] =>
  days.includes(day) ? days.filter((other) => other !== day) : ascending([...days, day]);

export function formatDaysOfWeek(days: readonly number[]): string {
  if (days.length === ALL_WEEKDAYS.length) {
    return t("Every day");
  }
  if (days.length === DEFAULT_WEEKDAYS.length && DEFAULT_WEEKDAYS.every((day) => days.includes(day))) {
    return t("Weekdays");
  }
  return ascending(days)
    .map((day) => WEEKDAY_LABELS[day])
    .join(", ");
}
