import { useMemo } from "react";
import { useTimeZone } from "../../kit/dates/use-time-zone";
import type { CalendarMode } from "./address";
import { type CalendarRange, visibleCalendarRange } from "./range";

/** The same object until another period is shown, or its days begin at other times. */
export function useVisibleCalendarRange(mode: CalendarMode, anchor: Date): CalendarRange {
  const timeZone = useTimeZone();
  // biome-ignore lint/correctness/useExhaustiveDependencies: midnight depends on the time zone
  return useMemo(() => visibleCalendarRange(mode, anchor), [mode, anchor, timeZone]);
}
