/*
 * Checks calendar imports against a running service through the real API client, and the start of
 * a day across clock changes. The tests share one service and its records, so an import made in
 * one test is still there in the next.
 */
import { integrationsApi } from "@shared/api/integrations";
import { afterAll, beforeAll, expect, it } from "vitest";
import { createApiClient } from "../../main/api/client";
import { midnightOf } from "../day-keys";
import { MAJA } from "../seeds/people";
import { type RunningService, startService } from "../server";
import { signedInAs } from "../testing";

let running: RunningService;

beforeAll(async () => {
  running = await startService();
});
afterAll(() => running.stop());

async function findAccount(health: string) {
  const api = createApiClient(integrationsApi, signedInAs(running, MAJA));
  const { connections } = await api.listCalendarConnections();
  return { api, id: connections.find((connection) => connection.health === health)?.id ?? "" };
}

it("imports an event once into each workspace", async () => {
  const { api, id } = await findAccount("active");
  const counts = [];
  // The second "personal" finds the event already imported and skips it. "business" is another
  // workspace, so the same event is imported again.
  for (const lifeContext of ["personal", "personal", "business"] as const) {
    const request = { calendarId: "own", eventIds: ["event-0"], lifeContext };
    const { importedCount, skippedCount } = await api.importConnectionCalendarEvents(id, request);
    counts.push(`${importedCount}+${skippedCount}`);
  }
  expect(counts).toEqual(["1+0", "0+1", "1+0"]);
});

// The calendar is unknown in both cases. A revoked account has to be reported first, because its
// calendars can't be read at all.
it.each([
  ["reauth_required", "GOOGLE_CALENDAR_TOKEN_REVOKED"],
  ["active", "GOOGLE_CALENDAR_NOT_FOUND"],
])("refuses an unknown calendar of an account that is %s with %s", async (health, code) => {
  const { api, id } = await findAccount(health);
  await expect(api.importConnectionCalendarEvents(id, { calendarId: "lost", eventIds: ["1"] })).rejects.toMatchObject({
    code,
  });
});

// On both Auckland days the clock changes after midnight, so the old offset still counts: 13 hours
// in April, 12 in September. Los Angeles changed the day before, so its offset is already 7 hours.
it.each([
  ["Pacific/Auckland", "2025-04-06", "2025-04-05T11:00:00.000Z"],
  ["Pacific/Auckland", "2025-09-28", "2025-09-27T12:00:00.000Z"],
  ["America/Los_Angeles", "2025-03-10", "2025-03-10T07:00:00.000Z"],
])("begins a day of the time zone %s at the right moment: %s, %s", (timeZone, day, instant) =>
  expect(midnightOf({ timeZone }, day).toISOString()).toBe(instant),
);
