/*
 * Measures the main thread while someone works among 200 habits with a month of history and 300
 * goals, one of them with 100 milestones. The records are stored before the client starts. Each
 * measured click is aimed beforehand and ends once its result has changed and the page has rested.
 * The four kinds of step run in a fixed order, because the last one ticks milestones of the goal
 * that the one before leaves open.
 */
import { randomUUID } from "node:crypto";
import type { Locator } from "playwright-core";
import { it } from "vitest";
import { addDays } from "../../local-service/day-keys";
import { openDesk } from "../client";
import { button, showRoute } from "../controls";
import { menuItem } from "../library-steps";
import { measureSteps, printWorks } from "./main-thread";
import { aimAt } from "./task-steps";

const ROUNDS = 20;
const HABITS = 200;
const HISTORY_DAYS = 30;
const GOALS = 300;
const MILESTONES = 100;
/** A step is over when the page hasn't changed for this long: enough for the answer and the reload after it. */
const REST_MS = 500;

it("works in a large library", async () => {
  const desk = await openDesk();
  const { email } = desk.user;
  // The Swedish locale writes a local date as year, month and day, such as 2026-01-05.
  const today = new Date().toLocaleDateString("sv");
  const habit = { title: "Habit {n}", color: "#0d9488", frequency: "daily", targetCount: 1, archived: false };
  const createdAt = new Date(addDays(today, -HISTORY_DAYS)).toISOString();
  const { ids } = await desk.service.addMany({
    collection: "habits",
    email,
    count: HABITS,
    record: { ...habit, createdAt },
  });
  for (const habitId of ids) {
    // Covers the days from 1 to 29 days ago, all later than `createdAt`. Today stays open, so that
    // there is something left to check in. This makes 5,800 check-ins, sent 29 at a time.
    const days = Array.from({ length: HISTORY_DAYS - 1 }, (_, index) => addDays(today, -1 - index));
    await Promise.all(
      days.map((date) =>
        desk.service.add({ collection: "habit-check-ins", email, record: { habitId, date, count: 1 } }),
      ),
    );
  }
  const goal = { title: "Goal {n}", color: "#2563eb", status: "active", progressPercent: 0 };
  const milestones = Array.from({ length: MILESTONES }, (_, order) => ({
    id: randomUUID(),
    title: `Milestone ${order + 1}`,
    done: false,
    order,
  }));
  await desk.service.add({ collection: "goals", email, record: { ...goal, title: "Long", position: 0, milestones } });
  await desk.service.addMany({ collection: "goals", email, count: GOALS - 1, record: goal });

  const { page } = await desk.startSignedIn();
  const works = await measureSteps(page, async (measure) => {
    const click = async (name: string, element: Locator, shows: string) =>
      measure(name, { act: await aimAt(element), shows, restMs: REST_MS });

    await showRoute(page, "/home/habits");
    for (let round = 0; round < ROUNDS; round += 1) {
      // The menu opens outside the measure. The two ranges alternate, because picking the same one
      // again would change nothing.
      await button(page, /^Habit history range/).click();
      await click(
        "change the range",
        menuItem(page, round % 2 === 0 ? "Last 7 days" : "Last 30 days"),
        ".habit-letters",
      );
    }
    for (let round = 0; round < ROUNDS; round += 1) {
      // Twenty rounds share eight rows, so round 8 returns to the first. The step accepts any
      // change of `.is-done`, whether it appears or goes.
      const row = `[data-index="${round % 8}"]`;
      await click("check in", page.locator(`${row} .rd-check`), `${row} .is-done`);
    }

    await showRoute(page, "/home/goals");
    // The exact match keeps "Goal 2" from also finding "Goal 20".
    const goalRow = (title: string) =>
      page.locator(".library-split__row", { has: page.getByText(title, { exact: true }) });
    for (let round = 0; round < ROUNDS; round += 1) {
      // Moves away from the long goal first, unmeasured, so that each measured click has to show
      // it anew.
      await goalRow("Goal 2").click();
      await click("choose the long goal", goalRow("Long"), ".library-detail .section-head");
    }
    for (let round = 0; round < ROUNDS; round += 1) {
      await click("tick a milestone", button(page, `Milestone ${(round % 8) + 1}`), ".library-detail .section-head");
    }
  });

  printWorks(`Main-thread work among ${HABITS} habits and ${GOALS} goals`, works);
});
