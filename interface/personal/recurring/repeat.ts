import { DEFAULT_WEEKDAYS } from "@shared/common/weekdays";
import { type RecurrenceFrequency, recurrenceFrequencySchema } from "@shared/productivity/recurring-tasks";
import { t } from "../../base/i18n";
import { ordinal } from "../../core/personal/recurring/schedule-label";
import { parseDayKey } from "../../kit/dates/days";
import { WEEKDAY_LABELS } from "../../kit/dates/names";
import { areFormNumberArraysEqual } from "../../kit/fields/forms";

export interface Repeat {
  frequency: RecurrenceFrequency;
  interval: number;
  /** Empty unless the repetition is weekly. */
  daysOfWeek: readonly number[];
}

interface RepeatPreset {
  id: "daily" | "weekday" | "weekly" | "monthly";
  label: string;
  repeat: Repeat;
}

const UNIT_NAMES: Record<RecurrenceFrequency, string> = { daily: "day", weekly: "week", monthly: "month" };

/** The first day is a day key, or "" for today. */
const anchorOf = (startDate: string) => (startDate ? parseDayKey(startDate) : new Date());

const every = (frequency: RecurrenceFrequency, daysOfWeek: readonly number[] = []): Repeat => ({
  frequency,
  interval: 1,
  daysOfWeek,
});

export function buildRecurringRepeatPresets(startDate: string): RepeatPreset[] {
  const anchor = anchorOf(startDate);
  const weekday = anchor.toLocaleDateString(undefined, { weekday: "long" });
  return [
    { id: "daily", label: t("Every day"), repeat: every("daily") },
    { id: "weekday", label: t("Every weekday"), repeat: every("weekly", DEFAULT_WEEKDAYS) },
    { id: "weekly", label: `Every ${weekday}`, repeat: every("weekly", [anchor.getDay()]) },
    { id: "monthly", label: `Every month on the ${ordinal(anchor.getDate())}`, repeat: every("monthly") },
  ];
}

export const isSameRepeat = (one: Repeat, other: Repeat): boolean =>
  one.frequency === other.frequency &&
  one.interval === other.interval &&
  areFormNumberArraysEqual(one.daysOfWeek, other.daysOfWeek);

const repeatUnitLabel = (frequency: RecurrenceFrequency, interval: number) =>
  UNIT_NAMES[frequency] + (interval === 1 ? "" : "s");

export const repeatUnitOptions = (interval: number) =>
  recurrenceFrequencySchema.options.map((value) => ({ value, label: repeatUnitLabel(value, interval) }));

/** "Every 2 weeks on Mon, Thu" */
export function formatCustomRepeatSummary({ frequency, interval, daysOfWeek }: Repeat): string {
  const often = `Every ${interval === 1 ? "" : `${interval} `}${repeatUnitLabel(frequency, interval)}`;
  if (frequency !== "weekly" || daysOfWeek.length === 0) {
    return often;
  }
  const names = daysOfWeek.toSorted((one, other) => one - other).map((day) => WEEKDAY_LABELS[day]);
  return `${often} on ${areFormNumberArraysEqual(daysOfWeek, DEFAULT_WEEKDAYS) ? "weekdays" : names.join(", ")}`;
}

export function daysForRepeatUnit(frequency: RecurrenceFrequency, days: readonly number[], startDate: string) {
  if (frequency !== "weekly") {
    return [];
  }
  return days.length > 0 ? days : [anchorOf(startDate).getDay()];
}
