import { groupBy } from "@shared/common/group-by";
import type { CalendarEvent } from "@shared/integrations/calendars";
import { stripTags } from "../../base/strip-tags";
import { externalEventDayKeys, externalEventSpan } from "../../core/calendar/events";
import { formatCalendarDayLabel } from "../../core/calendar/grid/days";
import { type ExternalCalendarProviderConfig, externalCalendarWebUrl } from "../../core/calendar/providers";
import { dayKeyFromDate, parseDayKey } from "../../kit/dates/days";
import { formatMonthDay, getFormattingLocale } from "../../kit/dates/format";
import { clockTime } from "../../kit/dates/names";

/** A selected calendar of an account with valid access. */
export interface FeedCalendar {
  key: string;
  connectionId: string;
  calendarId: string;
  name: string;
  color: string | null;
  accountEmail: string;
}

export interface FeedEvent {
  /** Unique among all calendars. */
  id: string;
  calendarKey: string;
  event: CalendarEvent;
}

/** Lists an event on every visible day that it covers: all-day events first, then by start and title. */
export function groupExternalEventsByDay(items: readonly FeedEvent[], dayKeys: readonly string[]) {
  const { compare } = new Intl.Collator(getFormattingLocale());
  const ordered = items
    .map((item) => ({ item, rank: item.event.allDay ? 0 : 1, start: Date.parse(item.event.startDate) }))
    .sort((a, b) => a.rank - b.rank || a.start - b.start || compare(a.item.event.title, b.item.event.title));
  const byDay = new Map(dayKeys.map((key): [string, FeedEvent[]] => [key, []]));
  for (const { item } of ordered) {
    for (const key of externalEventDayKeys(item.event)) {
      byDay.get(key)?.push(item);
    }
  }
  return byDay;
}

/** Null for all-day events, and on the later days of a long event. */
function startOn({ allDay, startDate }: CalendarEvent, dateKey: string): Date | null {
  const start = new Date(startDate);
  return !allDay && dayKeyFromDate(start) === dateKey ? start : null;
}

/** The events of a day by hour. An event that began the day before is listed at hour 0. */
export const bucketExternalEventsByHour = (items: readonly FeedEvent[], dateKey: string) =>
  groupBy(
    items.filter(({ event }) => !event.allDay),
    ({ event }) => startOn(event, dateKey)?.getHours() ?? 0,
  );

export function externalEventChipTime(event: CalendarEvent, dateKey: string): string | null {
  const start = startOn(event, dateKey);
  return start && clockTime(start);
}

export function formatExternalEventWhen(event: CalendarEvent): string {
  const { startKey, lastKey } = externalEventSpan(event);
  const day = formatCalendarDayLabel(startKey);
  if (event.allDay) {
    const days = [startKey, lastKey].map((key) => formatMonthDay(parseDayKey(key))).join(" – ");
    return `${startKey === lastKey ? day : days} · All day`;
  }
  const [start, end] = [new Date(event.startDate), new Date(event.endDate ?? event.startDate)];
  if (end <= start) {
    return `${day} · ${clockTime(start)}`;
  }
  return startKey === lastKey
    ? `${day} · ${clockTime(start)} – ${clockTime(end)}`
    : [start, end].map((date) => `${formatMonthDay(date)}, ${clockTime(date)}`).join(" – ");
}

const ENTITIES: Readonly<Record<string, string>> = {
  "&amp;": "&",
  "&lt;": "<",
  "&gt;": ">",
  "&quot;": '"',
  "&#39;": "'",
  "&nbsp;": " ",
};

/** The description as plain text. It may contain HTML from other people, so never insert it as markup. */
export const externalEventPlainDescription = (description: string | null | undefined): string | null =>
  stripTags((description ?? "").replace(/<br\s*\/?>|<\/(?:p|div|li)>/gi, "\n"), "")
    .replace(/&#?\w+;/g, (entity) => ENTITIES[entity] ?? entity)
    .replace(/\n{3,}/g, "\n\n")
    .trim() || null;

/** Links to the event, or to the provider's calendar if the event's address isn't safe. */
export function externalEventPopoverLink(
  webLink: string | null | undefined,
  config: ExternalCalendarProviderConfig,
  accountEmail: string | undefined,
): { href: string; label: string } {
  const url = webLink && URL.canParse(webLink) ? new URL(webLink) : null;
  return url?.protocol === "https:" && !url.username && !url.password
    ? { href: url.href, label: config.openEventLabel }
    : { href: externalCalendarWebUrl(config.id, accountEmail), label: config.openWebLabel };
}
