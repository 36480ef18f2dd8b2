import { expect, it } from "vitest";
import { calendarImportRequestSchema, listCalendarEventsQuerySchema } from "./calendars";

const TEAM = "11111111-1111-1111-1111-111111111111";
const early = "2026-03-12T08:00:00Z";
const late = "2026-03-12T08:00:01Z";

it.each([
  [{ eventIds: ["a"], teamId: null, lifeContext: "personal" }, []],
  [{ eventIds: ["a"], timeMin: late, timeMax: early }, []],
  [{ importAll: true, eventIds: [], timeMin: early, timeMax: late }, []],
  [
    { teamId: TEAM, lifeContext: "personal", eventIds: [] },
    [
      "lifeContext: lifeContext is not allowed when importing to a team calendar",
      "eventIds: Provide eventIds or set importAll to true",
    ],
  ],
  [
    { importAll: true },
    ["timeMin: timeMin is required when importAll is true", "timeMax: timeMax is required when importAll is true"],
  ],
  [{ importAll: true, timeMin: early, timeMax: early }, ["timeMax: timeMax must be after timeMin"]],
])("checks a request to import calendar events: %o", (request, expected) => {
  const { error } = calendarImportRequestSchema.safeParse({ calendarId: "primary", ...request });
  expect(error?.issues.map((issue) => `${issue.path}: ${issue.message}`) ?? []).toEqual(expected);
});

it("compares the start and end of a calendar request as points in time, not as texts", () => {
  const query = { calendarId: "primary", timeMin: "2026-03-12T08:00:00.000Z", timeMax: early };
  expect(listCalendarEventsQuerySchema.safeParse(query).success).toBe(false);
  expect(listCalendarEventsQuerySchema.safeParse({ ...query, timeMax: late }).success).toBe(true);
});
