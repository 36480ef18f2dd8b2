import { addDays, addMonths, dayFromKey, dayKeyFromDate, startOfLocalDay } from "../../kit/dates/days";
import type { CalendarMode } from "./address";
import { buildGridDays } from "./grid/days";

/** Two instants at local midnight. `timeMax` is no part of it. */
export interface CalendarWindow {
  timeMin: string;
  timeMax: string;
}

export interface CalendarRange extends CalendarWindow {
  dayKeys: readonly string[];
}

/** The days that a view draws: for a month also those of its neighbours that fill the six weeks. */
export function visibleCalendarRange(mode: CalendarMode, anchor: Date): CalendarRange {
  const anchorKey = dayKeyFromDate(anchor);
  const dayKeys = mode === "day" ? [anchorKey] : buildGridDays(mode, anchor).map(({ dateKey }) => dateKey);
  return {
    dayKeys,
    timeMin: dayFromKey(dayKeys[0] ?? anchorKey).toISOString(),
    timeMax: startOfLocalDay(addDays(dayFromKey(dayKeys.at(-1) ?? anchorKey), 1)).toISOString(),
  };
}

/** The period itself: a month runs from its first day to its last. */
export function resolveCalendarImportWindow(mode: CalendarMode, anchor: Date): CalendarWindow {
  const { timeMin, timeMax } =
    mode === "month"
      ? { timeMin: addMonths(anchor, 0).toISOString(), timeMax: addMonths(anchor, 1).toISOString() }
      : visibleCalendarRange(mode, anchor);
  return { timeMin, timeMax };
}
