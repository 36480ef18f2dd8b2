// @vitest-environment jsdom
import { screen, within } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { dispatchTasksDataChanged } from "../../data/data-events";
import { aHabit, createFakeLibrary } from "../../testing/library";
import { settle } from "../../testing/slow-network";
import { press } from "../../testing/steps";
import { renderWithTasks } from "../../testing/task-store";
import { localIso, makeTask } from "../../testing/tasks";
import { InsightsPage } from "./page";

const done = (day: string, due: string) =>
  makeTask({ status: "done", completedAt: localIso(`${day} 23:00`), dueDate: localIso(due) });
const tasks = [done("2026-03-25", "2026-03-25"), done("2026-03-26", "2026-03-25"), done("2026-03-18", "2026-03-20")];

const figures = () =>
  [...document.querySelectorAll(".metric-card:not([aria-hidden])")].map(({ textContent }) => textContent);

async function open(library = createFakeLibrary({})) {
  const getCompletions = vi.fn<typeof window.analytics.getCompletions>(async () => ({
    buckets: [{ date: "2026-03-25", count: 2 }],
    totalCompleted: 0,
    events: [],
    nextCursor: null,
  }));
  const bridge = { ...library.bridge, analytics: { getCompletions } };
  await renderWithTasks(<InsightsPage />, { tasks, bridge, path: "/home/insights" });
  await settle();
  return getCompletions;
}

beforeEach(() => vi.setSystemTime(localIso("2026-03-29 20:00")));
afterEach(() => vi.useRealTimers());

it("compares this week with the last one, also after a new week has begun", async () => {
  const getCompletions = await open();
  expect(figures()).toEqual([
    "Completed21 more than last week",
    "On time50%Down 50 points from last week",
    "Overdue0Nothing overdue",
  ]);
  within(screen.getByRole("region", { name: "By category" })).getByText("No category");
  screen.getByRole("img", { name: "Productivity trend. Mar 25: 2. 2 tasks completed in this period" });

  vi.setSystemTime(localIso("2026-03-30 00:01"));
  await settle(() => window.dispatchEvent(new Event("focus")));
  screen.getByText("Nothing completed this week yet");
  expect(getCompletions.mock.lastCall?.[0]).toMatchObject({ from: "2026-03-30", to: "2026-03-30" });
});

it("counts the check-ins of a whole month", async () => {
  const library = createFakeLibrary({ habits: [aHabit("Read")] });
  for (let day = 1; day <= 29; day += 1) {
    await library.bridge.habits.addCheckIn("Read", { date: `2026-03-${String(day).padStart(2, "0")}` });
  }
  await open(library);
  await settle(() => press("Month"));
  await screen.findByText("29 / 29");
});

it("reloads the trend only when personal tasks change, and keeps it if that fails", async () => {
  const getCompletions = await open();
  getCompletions.mockClear().mockRejectedValue(new Error());
  await settle(() => dispatchTasksDataChanged({ teamId: "team" }));
  await settle(() => dispatchTasksDataChanged({ lifeContext: "business" }));
  expect(getCompletions).not.toHaveBeenCalled();
  await settle(() => dispatchTasksDataChanged({ lifeContext: "personal" }));
  screen.getByText("Could not load completion history");
  screen.getByText("2 tasks completed in this period");
});
