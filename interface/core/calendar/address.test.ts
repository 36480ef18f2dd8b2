// @vitest-environment jsdom
import { expect, it } from "vitest";
import { legacyTasksCalendarRedirect } from "../../tasks/page/address";
import { parseCalendarUrlState, withCalendarState } from "./address";

it.each([
  ["source=google&date=2026-03-05&mode=week", "source=google&date=2026-03-05&mode=week"],
  ["x=1&mode=year&date=2026-02-30&source=paper", "x=1&mode=month&date=2026-01-09&source=outlook"],
])("reads %s as %s", (query, canonical) => {
  const params = new URLSearchParams(query);
  const state = parseCalendarUrlState(params, "outlook", new Date(2026, 0, 9));
  expect(withCalendarState(params, state).toString()).toBe(canonical);
});

it.each([
  ["view=calendar&date=2026-03-05&cal=week", "/home/calendar?mode=week&date=2026-03-05"],
  ["view=calendar&cal=year&date=soon", "/home/calendar"],
  ["view=board&cal=week", null],
])("sends an old link to the tasks page with %s to %s", (query, href) => {
  expect(legacyTasksCalendarRedirect(new URLSearchParams(query))).toBe(href);
});
