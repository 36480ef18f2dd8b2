import { shortenText } from "@shared/common/cut-text";
import type { CalendarEvent } from "@shared/integrations/calendars";
import { addDays, dayKeyFromDate, parseDayKey } from "../../kit/dates/days";

const MAX_EVENT_DAYS = 62;
/** Anybody can send an invitation. A huge title would take the browser minutes to lay out in a narrow column. */
const MAX_TITLE_LENGTH = 500;

const writtenDay = (instant: string) => instant.slice(0, 10);

const shiftDayKey = (key: string, days: number) => dayKeyFromDate(addDays(parseDayKey(key), days));

/** The first and last day of an event. An all-day event has the same days in every time zone. */
export function externalEventSpan({ startDate, endDate, allDay }: CalendarEvent): {
  startKey: string;
  lastKey: string;
} {
  if (allDay) {
    const [startKey, endKey] = [writtenDay(startDate), writtenDay(endDate ?? startDate)];
    return { startKey, lastKey: endKey > startKey ? shiftDayKey(endKey, -1) : startKey };
  }
  const [start, end] = [Date.parse(startDate), Date.parse(endDate ?? startDate)];
  // The end isn't included: an event that ends at midnight doesn't reach the next day.
  return { startKey: dayKeyFromDate(new Date(start)), lastKey: dayKeyFromDate(new Date(Math.max(start, end - 1))) };
}

export function externalEventDayKeys(event: CalendarEvent): string[] {
  const { startKey, lastKey } = externalEventSpan(event);
  const keys = [startKey];
  for (let key = startKey; key < lastKey && keys.length < MAX_EVENT_DAYS; keys.push(key)) {
    key = shiftDayKey(key, 1);
  }
  return keys;
}

export const externalEventTitle = ({ title }: CalendarEvent): string =>
  shortenText(title.trim(), MAX_TITLE_LENGTH) || "(No title)";

/** Only accepts hexadecimal colours, because the provider's text is used in a style. */
export const externalCalendarColor = (calendar: { color?: string | null | undefined } | undefined): string =>
  calendar?.color && /^#[\da-f]{3,8}$/i.test(calendar.color) ? calendar.color : "var(--text-tertiary)";
