import { msg } from "@shared/i18n/msg";
import { addDays, dayKeyFromDate, parseDayKey } from "../dates/days";
import { formatShortWeekday, formatWeekdayMonthDay } from "../dates/format";
import type { RdIconName } from "../rd-icon";

export type DatePickerPresetId = "today" | "tomorrow" | "weekend" | "week";

interface DatePickerPreset {
  id: DatePickerPresetId;
  label: string;
  icon: RdIconName;
}

export const DATE_PICKER_PRESETS: readonly DatePickerPreset[] = [
  { id: "today", label: msg("Today"), icon: "calendar" },
  { id: "tomorrow", label: msg("Tomorrow"), icon: "sunrise" },
  { id: "weekend", label: msg("This weekend"), icon: "sun" },
  { id: "week", label: msg("Next week"), icon: "arrowright" },
];

const SUNDAY = 0;
const SATURDAY = 6;

const DAYS_AHEAD: Readonly<Record<DatePickerPresetId, (weekday: number) => number>> = {
  today: () => 0,
  tomorrow: () => 1,
  weekend: (weekday) => (weekday === SUNDAY ? 0 : SATURDAY - weekday),
  week: () => 7,
};

export const resolveDatePickerPreset = (id: DatePickerPresetId, now = new Date()): string =>
  dayKeyFromDate(addDays(now, DAYS_AHEAD[id](now.getDay())));

/** If two presets have the same day, the first one counts. */
export const resolveActiveDatePickerPresetId = (value: string, now = new Date()): DatePickerPresetId | undefined =>
  DATE_PICKER_PRESETS.find(({ id }) => resolveDatePickerPreset(id, now) === value)?.id;

/** "Thu", or "Thu, Mar 12" for days further ahead. */
export function formatDatePickerPresetMeta(id: DatePickerPresetId, dayKey: string): string {
  const day = parseDayKey(dayKey);
  return id === "week" ? formatWeekdayMonthDay(day) : formatShortWeekday(day);
}
