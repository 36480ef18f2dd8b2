/*
 * Builds an active Google Calendar connection with read access for tests, deriving its id and
 * account email from `number` to tell several apart.
 */
import type { CalendarConnection } from "@shared/integrations/calendars";
import { testId } from "./tasks";

export const makeCalendarConnection = (
  number: number,
  overrides: Partial<CalendarConnection> = {},
): CalendarConnection => ({
  id: testId(number),
  provider: "google_calendar",
  accountEmail: `account${number}@example.com`,
  connectedAt: "2026-01-05T08:00:00.000Z",
  health: "active",
  selectedCalendarCount: 1,
  access: "read",
  supportsMeetings: true,
  ...overrides,
});
