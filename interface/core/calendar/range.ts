import { addDays, addMonths, dayFromKey, dayKeyFromDate, startOfLocalDay } from "../../kit/dates/days";
import type { CalendarMode } from "./address";
import { buildGridDays } from "./grid/days";

/** Both are local midnights. `timeMax` isn't included. */
export interface CalendarWindow {
  timeMin: string;
  timeMax: string;
}

export interface CalendarRange extends CalendarWindow {
  dayKeys: readonly string[];
}

/** All days that are visible. For a month, that includes days of the months before and after. */
export function visibleCalendarRange(mode: CalendarMode, anchor: Date): CalendarRange {
  const anchorKey = dayKeyFromDate(anchor);
  const dayKeys = mode === "day" ? [anchorKey] : buildGridDays(mode, anchor).map(({ dateKey }) => dateKey);
  return {
    dayKeys,
    timeMin: dayFromKey(dayKeys[0] ?? anchorKey).toISOString(),
    timeMax: startOfLocalDay(addDays(dayFromKey(dayKeys.at(-1) ?? anchorKey), 1)).toISOString(),
  };
}

/** The period itself. For a month, only its own days. */
export function resolveCalendarImportWindow(mode: CalendarMode, anchor: Date): CalendarWindow {
  const { timeMin, timeMax } =
    mode === "month"
      ? { timeMin: addMonths(anchor, 0).toISOString(), timeMax: addMonths(anchor, 1).toISOString() }
      : visibleCalendarRange(mode, anchor);
  return { timeMin, timeMax };
}
