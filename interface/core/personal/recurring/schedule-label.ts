import { formatTime24 } from "@shared/common/clock-label";
import type { RecurringTask } from "@shared/productivity/recurring-tasks";
import { t } from "../../../base/i18n";
import { CALENDAR_WEEKDAY_NAMES } from "../../../kit/dates/names";
import { formatDaysOfWeek } from "../../../kit/dates/weekdays";

type Schedule = Pick<RecurringTask, "frequency" | "interval" | "daysOfWeek" | "dueTime" | "nextDueDate">;

/** "Every other Monday at 9:00 AM" */
export const formatRecurringScheduleLabel = (schedule: Schedule): string =>
  [formatDays(schedule), schedule.dueTime && formatTime24(schedule.dueTime)].filter(Boolean).join(" at ");

function formatDays({ frequency, interval, daysOfWeek = [], nextDueDate }: Schedule): string {
  const anchor = new Date(nextDueDate);
  if (frequency === "daily") {
    return interval === 1 ? t("Every day") : `Every ${interval} days`;
  }
  if (frequency === "monthly") {
    return `${ordinal(anchor.getDate())} of every ${interval === 1 ? "month" : `${interval} months`}`;
  }
  if (daysOfWeek.length > 1) {
    return formatDaysOfWeek(daysOfWeek) + (interval === 1 ? "" : `, every ${interval} weeks`);
  }
  const day = CALENDAR_WEEKDAY_NAMES[daysOfWeek[0] ?? anchor.getDay()] ?? "week";
  return interval > 2 ? `Every ${interval} ${day}s` : `Every ${interval === 2 ? "other " : ""}${day}`;
}

/** A day of the month: "22nd". */
export const ordinal = (day: number) =>
  `${day}${(day >= 11 && day <= 13 ? null : [null, "st", "nd", "rd"][day % 10]) ?? "th"}`;
