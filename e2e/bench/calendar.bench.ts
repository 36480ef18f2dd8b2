import type { Page } from "playwright-core";
import { it } from "vitest";
import { dayCell, dayFromToday, replaceCalendars } from "../calendar-steps";
import { openDesk, showTasks, signIn } from "../client";
import { button, showRoute } from "../controls";
import { type Measure, measureSteps, printWorks, type Work } from "./main-thread";
import { aimAt, middleOf } from "./task-steps";

const TASKS_A_WORKSPACE = 5000;
const ROUNDS = 20;
const REST_MS = 100;

type Exercise = (page: Page, measure: Measure, round: number) => Promise<void>;

const changeMonth: Exercise = async (page, measure) => {
  for (const name of ["Next month", "Previous month"]) {
    await measure(name.toLowerCase(), { act: await aimAt(button(page, name)), shows: ".cal__grid", restMs: REST_MS });
  }
};

const openToday: Exercise = async (page, measure) => {
  const act = await aimAt(page.locator(".cal-cell--today .cal-day"));
  await measure("today's popover", { act, shows: ".cal-task-row", restMs: REST_MS });
  await page.keyboard.press("Escape");
};

const showDay: Exercise = async (page, measure) => {
  await measure("the day view", {
    act: await aimAt(button(page, "Day")),
    shows: ".cal--day .cal-event",
    restMs: REST_MS,
  });
  await button(page, "Month").click();
};

/** Measures from dropping a task on another day until the service's answer has moved it there. */
const drop: Exercise = async (page, measure, round) => {
  const today = await dayFromToday(page);
  const target = `${today.slice(0, 8)}${today.slice(8) > "15" ? "0" : "2"}${1 + (round % 7)}`;
  const [from, to] = [
    await middleOf(page.locator(".cal-cell--today .cal-event").first()),
    await middleOf(dayCell(page, target)),
  ];
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  await page.mouse.move(from.x + 12, from.y);
  await page.locator(".cal-event--dragging").waitFor();
  await page.mouse.move(to.x, to.y, { steps: 2 });
  await measure("a drop", { act: () => page.mouse.up(), shows: ".cal-cell--today", restMs: REST_MS });
  await button(page, "Dismiss").click();
  await page.locator(".ui-toast").waitFor({ state: "detached" });
};

/** Each of these keys changes which tasks the search finds. */
const SEARCH_KEYS = ["1", "2", "Backspace", "Backspace"];

const searchPriority: Exercise = (page, measure, round) =>
  measure('a key in "Add priority"', {
    act: () => page.keyboard.press(SEARCH_KEYS[round % SEARCH_KEYS.length] ?? ""),
    shows: ".pick-menu__panel",
    restMs: REST_MS,
  });

const hideCalendar: Exercise = async (page, measure) => {
  const act = await aimAt(page.getByRole("menuitemcheckbox", { name: "Calendar 2" }));
  await measure("hide or show a calendar", { act, shows: ".cal__grid", restMs: REST_MS });
};

it("works in a calendar of 10,000 tasks and 5,000 events", async () => {
  const desk = await openDesk();
  for (const lifeContext of ["personal", "business"] as const) {
    await desk.service.addTasks({ email: desk.user.email, count: TASKS_A_WORKSPACE, lifeContext });
  }
  await replaceCalendars(desk, { count: 10, numberedEvents: 500 });
  const { page } = await desk.start();
  page.setDefaultTimeout(120_000);
  await signIn(page, desk.user);
  await showTasks(page, "Overdue");
  await page.locator("#boot-splash").waitFor({ state: "detached" });

  const works = new Map<string, Work[]>();
  async function repeat(exercise: Exercise) {
    const steps = await measureSteps(page, async (measure) => {
      for (let round = 0; round < ROUNDS; round += 1) {
        await exercise(page, measure, round);
      }
    });
    for (const [name, own] of steps) {
      works.set(name, own);
    }
  }

  await showRoute(page, "/home/calendar");
  // More than a thousand tasks on one day means that those of both workspaces have arrived.
  await page
    .locator(".cal-cell--today")
    .getByText(/^\+\d{4} more$/)
    .waitFor();
  for (const exercise of [changeMonth, openToday, showDay, drop]) {
    await repeat(exercise);
  }

  await button(page, "Add priority").click();
  await page.locator(".pick-menu__panel input:focus").waitFor();
  await repeat(searchPriority);
  await page.keyboard.press("Escape");

  await showRoute(page, "/home/calendar?source=google");
  await page.locator(".cal-feed .cal-event").first().waitFor();
  await button(page, "Google Calendar options").click();
  await repeat(hideCalendar);
  printWorks("Main-thread work in the calendar", works);
});
