// @vitest-environment jsdom
import { act, fireEvent, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { parseDayKey } from "../../kit/dates/days";
import type { BridgeParts } from "../../testing/bridge";
import { makeCalendarConnection } from "../../testing/calendars";
import { holdRequests } from "../../testing/slow-network";
import { renderWithTasks } from "../../testing/task-store";
import { localIso, makeTask } from "../../testing/tasks";
import { TasksDisplayMenu } from "../page/display-menu";
import type { TasksContextValue } from "../store/context";

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

const [work, home] = [makeCalendarConnection(1), makeCalendarConnection(2)];
const calendarsNamed = (name: string) => ({ calendars: [{ externalId: name, name, selected: true }] });
const FAIR = { externalId: "fair", title: "Fair", allDay: true, startDate: "2025-03-12T00:00:00.000Z" };

const press = (name: string) => fireEvent.click(screen.getByRole("button", { name }));

function held<Value>() {
  let answer: (value: Value) => void = () => {};
  const promise = new Promise<Value>((resolve) => {
    answer = resolve;
  });
  return { promise, answer: (value: Value) => act(async () => answer(value)) };
}

async function openDialog(integrations: BridgeParts["integrations"], prepare?: (store: TasksContextValue) => void) {
  const drawn = await renderWithTasks(<TasksDisplayMenu />, {
    bridge: {
      integrations: {
        listCalendarConnections: async () => ({ connections: [work, home] }),
        listConnectionCalendars: async () => calendarsNamed("Own"),
        listConnectionCalendarEvents: async () => ({ events: [FAIR], nextPageToken: null }),
        ...integrations,
      },
    },
  });
  act(() => prepare?.(drawn.store()));
  press("Display");
  press("Import calendar");
  await screen.findByRole("dialog", { name: "Import calendar events" });
  return drawn;
}

it("lists an all-day event on its own day west of Greenwich", async () => {
  vi.stubEnv("TZ", "America/Los_Angeles");
  await openDialog({});
  await screen.findByText("Mar 12, 2025");
});

it.each([
  ["calendar", "month", "2027-01-20", "2027-01-01", "2027-02-01"],
  ["calendar", "week", "2026-12-29", "2026-12-27", "2027-01-03"],
  ["list", "week", "2027-01-20", "2026-12-01", "2027-01-01"],
] as const)("offers in the %s (%s of %s) the events from %s until %s", async (view, mode, day, from, until) => {
  vi.setSystemTime(localIso("2026-12-29 09:00"));
  const listConnectionCalendarEvents = vi.fn(async () => ({ events: [FAIR], nextPageToken: null }));
  await openDialog({ listConnectionCalendarEvents }, (store) => {
    store.setView(view);
    store.setCalMode(mode);
    store.setCalAnchor(parseDayKey(day));
  });
  await screen.findByText("Fair");
  const period = { timeMin: localIso(from), timeMax: localIso(until) };
  expect(listConnectionCalendarEvents).toHaveBeenCalledExactlyOnceWith(work.id, expect.objectContaining(period));
});

it("ignores a late answer for a calendar account that is no longer chosen", async () => {
  const [ofWork, ofHome] = [held<ReturnType<typeof calendarsNamed>>(), held<ReturnType<typeof calendarsNamed>>()];
  await openDialog({ listConnectionCalendars: (id) => (id === work.id ? ofWork : ofHome).promise });
  fireEvent.click(await screen.findByLabelText("Calendar account"));
  fireEvent.click(await screen.findByRole("option", { name: `${home.accountEmail} · Google` }));
  await ofWork.answer(calendarsNamed("Office"));
  expect(screen.queryByText("Office")).toBeNull();
  screen.getByText(`Loading calendars for ${home.accountEmail}`);
  await ofHome.answer(calendarsNamed("Family"));
  screen.getByRole("radio", { name: "Family", checked: true });
});

it("shows imported tasks even if the dialog was closed meanwhile", async () => {
  const result = held<{ importedCount: number; skippedCount: number; taskIds: string[] }>();
  const { store, service } = await openDialog({ importConnectionCalendarEvents: () => result.promise });
  fireEvent.click(await screen.findByRole("button", { name: "Import selected" }));
  fireEvent.click(screen.getByText("Close"));
  await waitFor(() => expect(screen.queryByRole("dialog")).toBeNull());
  const task = makeTask({ title: "Fair" });
  service.stored.set(task.id, task);
  await result.answer({ importedCount: 1, skippedCount: 0, taskIds: [task.id] });
  expect(store().tasks).toEqual([task]);
});

it("lists all events of a full month, and reads their tasks with the list, which may still lack some", async () => {
  const events = Array.from({ length: 112 }, (_, index) => ({ ...FAIR, externalId: String(index) }));
  const [late, ...tasks] = events.map(() => makeTask());
  const taskIds = [late, ...tasks].map((task) => task?.id ?? "");
  const { store, service } = await openDialog({
    listConnectionCalendarEvents: async (_, { pageToken }) =>
      pageToken
        ? { events: events.slice(100), nextPageToken: null }
        : { events: events.slice(0, 100), nextPageToken: "next" },
    importConnectionCalendarEvents: async () => ({ importedCount: 112, skippedCount: 0, taskIds }),
  });
  await screen.findByText("112 of 112 selected");
  service.api.list.mockResolvedValue({ tasks });
  service.api.get.mockImplementation(async () => late ?? expect.unreachable());
  press("Import selected");
  await screen.findByText("Imported 112 events from Google Calendar.");
  expect(store().tasks).toHaveLength(112);
  expect(service.api.get).toHaveBeenCalledTimes(1);

  service.api.list.mockRejectedValueOnce({ code: "DATABASE_UNAVAILABLE" });
  press("Import selected");
  await screen.findByText("Imported 112 events from Google Calendar.");
  expect(service.api.get).toHaveBeenCalledTimes(1);
});

it("says whether an import worked after another calendar was chosen or the dialog was closed", async () => {
  const importEvents = vi.fn(async () => ({ importedCount: 0, skippedCount: 1, taskIds: [] }));
  const imported = holdRequests(importEvents);
  const calendars = ["Own", "Family"].flatMap((name) => calendarsNamed(name).calendars);
  await openDialog({
    listConnectionCalendars: async () => ({ calendars }),
    importConnectionCalendarEvents: importEvents,
  });
  fireEvent.click(await screen.findByRole("button", { name: "Import selected" }));
  fireEvent.click(screen.getByRole("radio", { name: "Family" }));
  await imported(0).answer();
  screen.getByText("1 Google Calendar events were already imported.");

  fireEvent.click(await screen.findByRole("button", { name: "Import all in range" }));
  fireEvent.click(screen.getByText("Close"));
  await waitFor(() => expect(screen.queryByRole("dialog")).toBeNull());
  await imported(1).fail();
  screen.getByRole("alert");
});

it.each([
  ["DATABASE_UNAVAILABLE", "Checking connected calendars…"],
  ["INTERNAL_ERROR", "Connect a calendar"],
])("after %s for the accounts it says: %s", async (code, text) => {
  await openDialog({ listCalendarConnections: () => Promise.reject({ code }) });
  await act(async () => {});
  screen.getByText(text);
});

it("is not offered to a team's guests, who can't create tasks", async () => {
  const team = { lifeContext: "business", teamId: "t1", teamName: "Workshop", members: [], channels: [] } as const;
  await renderWithTasks(<TasksDisplayMenu />, { scope: { kind: "team", callerRole: "guest", ...team } });
  press("Display");
  screen.getByRole("button", { name: "Manage categories" });
  expect(screen.queryByRole("button", { name: "Import calendar" })).toBeNull();
});
