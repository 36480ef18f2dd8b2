import type { CalendarEvent } from "@shared/integrations/calendars";
import { afterEach, describe, expect, it, vi } from "vitest";
import { externalCalendarColor, externalEventDayKeys } from "../../core/calendar/events";
import { externalCalendarProviderConfig } from "../../core/calendar/providers";
import { resolveCalendarImportWindow, visibleCalendarRange } from "../../core/calendar/range";
import { parseDayKey } from "../../kit/dates/days";
import { localIso } from "../../testing/tasks";
import {
  bucketExternalEventsByHour,
  externalEventChipTime,
  externalEventPlainDescription,
  externalEventPopoverLink,
  formatExternalEventWhen,
  groupExternalEventsByDay,
} from "./model";

afterEach(() => void vi.unstubAllEnvs());

const timed = (from: string, until?: string, title = "Call"): CalendarEvent => ({
  externalId: title,
  title,
  startDate: localIso(from),
  endDate: until && localIso(until),
});

const allDay = (from: string, until?: string): CalendarEvent => ({
  externalId: "Fair",
  title: "Fair",
  allDay: true,
  startDate: `${from}T00:00:00.000Z`,
  endDate: until && `${until}T00:00:00.000Z`,
});

const asItems = (...events: CalendarEvent[]) => events.map((event) => ({ id: event.title, calendarKey: "own", event }));

describe.each(["Pacific/Auckland", "America/Los_Angeles"])("in %s", (zone) => {
  it.each([
    [allDay, "2025-03-12", "2025-03-13", ["03-12"], "Wednesday, March 12 · All day"],
    [allDay, "2025-03-12", undefined, ["03-12"], "Wednesday, March 12 · All day"],
    [allDay, "2025-03-12", "2025-03-15", ["03-12", "03-13", "03-14"], "Mar 12 – Mar 14 · All day"],
    // These ranges include clock changes in both time zones.
    [allDay, "2025-03-08", "2025-03-11", ["03-08", "03-09", "03-10"], "Mar 8 – Mar 10 · All day"],
    [allDay, "2025-04-05", "2025-04-08", ["04-05", "04-06", "04-07"], "Apr 5 – Apr 7 · All day"],
    [timed, "2025-09-27 22:00", "2025-09-29 02:00", ["09-27", "09-28", "09-29"], "Sep 27, 10:00 PM – Sep 29, 2:00 AM"],
    [timed, "2025-11-01 22:00", "2025-11-03 00:00", ["11-01", "11-02"], "Nov 1, 10:00 PM – Nov 3, 12:00 AM"],
    [timed, "2025-03-12 22:00", "2025-03-13 00:00", ["03-12"], "Wednesday, March 12 · 10:00 PM – 12:00 AM"],
    [timed, "2025-03-12 09:05", "2025-03-11 09:00", ["03-12"], "Wednesday, March 12 · 9:05 AM"],
  ])("an event (%#) lies on its days and says when it is", (make, from, until, days, when) => {
    vi.stubEnv("TZ", zone);
    const event = make(from, until);
    expect(externalEventDayKeys(event).map((key) => key.slice(5))).toEqual(days);
    expect(formatExternalEventWhen(event)).toBe(when);
  });

  it("a month shows six whole weeks, but imports only its own days", () => {
    vi.stubEnv("TZ", zone);
    const anchor = parseDayKey("2025-03-31");
    const { dayKeys, ...window } = visibleCalendarRange("month", anchor);
    expect(new Set(dayKeys).size).toBe(42);
    expect(window).toEqual({ timeMin: localIso("2025-02-23"), timeMax: localIso("2025-04-06") });
    expect(resolveCalendarImportWindow("month", anchor)).toEqual({
      timeMin: localIso("2025-03-01"),
      timeMax: localIso("2025-04-01"),
    });
    expect(visibleCalendarRange("day", parseDayKey("2025-11-02")).timeMax).toBe(localIso("2025-11-03"));
  });
});

it("places a long event on its first 62 days", () =>
  expect(externalEventDayKeys(allDay("2025-01-01", "2025-12-01"))).toHaveLength(62));

it("sorts the events of a day, and lists one that goes on after midnight first", () => {
  const night = timed("2025-03-11 22:00", "2025-03-12 02:00", "Night");
  const items = asItems(
    timed("2025-03-12 09:00", undefined, "b"),
    timed("2025-03-12 09:00", undefined, "A"),
    night,
    allDay("2025-03-12"),
  );
  const day = groupExternalEventsByDay(items, ["2025-03-12"]).get("2025-03-12") ?? [];
  expect(day.map(({ id }) => id)).toEqual(["Fair", "Night", "A", "b"]);
  expect([...bucketExternalEventsByHour(day, "2025-03-12").keys()]).toEqual([0, 9]);
  expect(["2025-03-11", "2025-03-12"].map((key) => externalEventChipTime(night, key))).toEqual(["10:00 PM", null]);
});

it.each([
  ["<p>One</p><P>Two</P>", "One\nTwo"],
  ["a<br><BR/><br />b", "a\n\nb"],
  ["&amp;lt; &lt;b&gt; &copy;", "&lt; <b> &copy;"],
  ['<img src="x" onerror="steal()">', null],
])("reads the description %s as text", (html, text) => expect(externalEventPlainDescription(html)).toBe(text));

it.each([
  ["https://calendar.google.com/e/1", "https://calendar.google.com/e/1"],
  ["http://calendar.google.com/e/1", "https://calendar.google.com/"],
  ["https://google.com@evil.example/", "https://calendar.google.com/"],
  ["javascript:alert(1)", "https://calendar.google.com/"],
])("leads from the link %s to %s", (link, href) =>
  expect(externalEventPopoverLink(link, externalCalendarProviderConfig("google"), undefined).href).toBe(href),
);

it("takes nothing but a hexadecimal colour", () =>
  expect(["#abc", "#ab", "red", "#abc;url(x)"].filter((color) => externalCalendarColor({ color }) === color)).toEqual([
    "#abc",
  ]));
