import { t } from "../../../base/i18n";
import { daysBetween } from "../../../kit/dates/days";
import { formatLongWeekday, formatMonthDay, formatShortWeekday, formatTimeOfDay } from "../../../kit/dates/format";
import { hasDueTime } from "../../../tasks/model/due-dates";

export const formatTomorrowTime = (iso: string | null): string =>
  hasDueTime(iso) ? formatTimeOfDay(new Date(iso)) : t("All day");

/** Use "long" inside an English sentence. */
export function formatOverdueLabel(iso: string, now: Date, style: "short" | "long" = "short"): string {
  const due = new Date(iso);
  const days = daysBetween(due, now);
  if (days <= 1) {
    return style === "long" ? "yesterday" : t("Yesterday");
  }
  const formatWeekday = style === "long" ? formatLongWeekday : formatShortWeekday;
  return days < 7 ? formatWeekday(due) : formatMonthDay(due);
}

const tasksLeft = (count: number) => (count === 1 ? t("1 task left") : t("{{count}} tasks left", { count }));

const habitsLeft = (count: number) =>
  count === 1 ? t("1 habit to check off") : t("{{count}} habits to check off", { count });

export function todaySummaryLine(openTasks: number, openHabits: number): string | null {
  const [tasks, habits] = [tasksLeft(openTasks), habitsLeft(openHabits)];
  if (openTasks > 0) {
    return openHabits > 0 ? t("{{tasks}} and {{habits}}.", { tasks, habits }) : t("{{tasks}}.", { tasks });
  }
  return openHabits > 0 ? t("{{habits}}.", { habits }) : null;
}

/** For example "2 more than yesterday", where `before` is "yesterday". Null if both numbers are 0. */
export function countDelta(current: number, previous: number, before: string): string | null {
  if (current === previous) {
    return current === 0 ? null : `Same as ${before}`;
  }
  return `${Math.abs(current - previous)} ${current > previous ? "more" : "fewer"} than ${before}`;
}
