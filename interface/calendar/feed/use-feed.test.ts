// @vitest-environment jsdom
import type { CalendarConnection } from "@shared/integrations/calendars";
import { act, cleanup, renderHook, waitFor } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { visibleCalendarRange } from "../../core/calendar/range";
import { clearClientDataCaches } from "../../data/client-caches";
import { publishCalendarConnections } from "../../integrations/calendars/connections";
import { parseDayKey } from "../../kit/dates/days";
import { installBridge } from "../../testing/bridge";
import { makeCalendarConnection } from "../../testing/calendars";
import { localIso } from "../../testing/tasks";
import { useExternalCalendarFeed } from "./use-feed";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

const DAY = "2025-03-12";
const range = visibleCalendarRange("day", parseDayKey(DAY));
const [work, home] = [makeCalendarConnection(1), makeCalendarConnection(2)];

type Api = typeof window.integrations;

function fakeService(connections: CalendarConnection[]) {
  const api = {
    listCalendarConnections: vi.fn(async () => ({ connections })),
    listConnectionCalendars: vi.fn<Api["listConnectionCalendars"]>(async () => ({
      calendars: [{ externalId: "own", name: "Own", selected: true }],
    })),
    listConnectionCalendarEvents: vi.fn<Api["listConnectionCalendarEvents"]>(async (_, { calendarId }) => ({
      events: [{ externalId: "1", title: calendarId, startDate: localIso(`${DAY} 09:00`) }],
      nextPageToken: null,
    })),
  };
  installBridge({ integrations: api });
  return api;
}

async function showFeed() {
  const { result } = renderHook(() => useExternalCalendarFeed("google", range));
  await waitFor(() => expect(result.current.kind).not.toBe("loading"));
  return { result, titles: () => result.current.eventsByDay.get(DAY)?.map(({ event }) => event.title) };
}

it.each([
  ["connect", [{ ...work, provider: "microsoft_calendar" as const }]],
  ["reconnect", [{ ...work, health: "reauth_required" as const }]],
])("says %s, and asks for no calendars", async (kind, connections) => {
  const api = fakeService(connections);
  expect((await showFeed()).result.current.kind).toBe(kind);
  expect(api.listConnectionCalendars).not.toHaveBeenCalled();
});

it("shows the others' events beside a revoked account, and comes to rest while that still reads as healthy", async () => {
  const api = fakeService([work, home]);
  const answer = api.listConnectionCalendars.getMockImplementation() ?? expect.unreachable();
  api.listConnectionCalendars.mockImplementation((id) =>
    id === work.id ? Promise.reject({ code: "GOOGLE_CALENDAR_TOKEN_REVOKED" }) : answer(id),
  );
  const { result, titles } = await showFeed();
  await act(async () => {});
  expect([result.current.reauth, titles()]).toEqual([[work], ["own"]]);
  expect(api.listCalendarConnections).toHaveBeenCalledTimes(2);
  expect(api.listConnectionCalendars).toHaveBeenCalledTimes(2);
});

it("shows the events of another calendar when it replaces the one that was selected", async () => {
  const api = fakeService([work]);
  const { titles } = await showFeed();
  api.listConnectionCalendars.mockResolvedValue({
    calendars: [{ externalId: "family", name: "Family", selected: true }],
  });
  act(() => publishCalendarConnections((list) => list));
  await waitFor(() => expect(titles()).toEqual(["family"]));
});

it("shows an error only if there are no events to show", async () => {
  const api = fakeService([work]);
  api.listConnectionCalendarEvents.mockRejectedValueOnce({ code: "INTERNAL_ERROR" });
  const { result, titles } = await showFeed();
  expect(result.current.kind).toBe("error");
  act(result.current.retry);
  await waitFor(() => expect(titles()).toEqual(["own"]));

  api.listConnectionCalendarEvents.mockRejectedValueOnce({ code: "INTERNAL_ERROR" });
  act(result.current.retry);
  await waitFor(() => expect(result.current.error).not.toBeNull());
  expect([result.current.kind, titles()]).toEqual(["ready", ["own"]]);
});

it("loads at most five pages of a calendar's events", async () => {
  const api = fakeService([work]);
  api.listConnectionCalendarEvents.mockImplementation(async (_, { pageToken = "" }) => ({
    events: [{ externalId: `e${pageToken}`, title: `e${pageToken}`, startDate: localIso(`${DAY} 09:00`) }],
    nextPageToken: `${pageToken}+`,
  }));
  expect((await showFeed()).titles()).toEqual(["e", "e+", "e++", "e+++", "e++++"]);
});
