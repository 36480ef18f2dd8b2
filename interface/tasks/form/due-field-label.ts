import { parseDayKey } from "../../kit/dates/days";
import { composeChipDateLabel } from "../../kit/library/chip-labels";
import { shownDueTime } from "../model/due-dates";
import { formatComposeDueChipLabel } from "../model/due-label";

/** For example "Today, 2:00 PM". Dates in other years include the year. */
export function formatDueFieldLabel(day: string, time: string, now = new Date()): string {
  const clock = shownDueTime(time);
  return day && parseDayKey(day).getFullYear() !== now.getFullYear()
    ? composeChipDateLabel(day, clock)
    : (formatComposeDueChipLabel(day, clock, now) ?? "");
}
