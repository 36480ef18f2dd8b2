/*
 * Takes one signed-in page through the parts of a day: opening Today, ticking tasks, changing to
 * the widgets, dragging one of them, changing the span of the insights and moving tasks in the
 * morning's planning. Each part brings the page to its starting place without measuring that, and
 * then measures a single act per round. The parts follow each other on the same page, so a new one
 * has to begin where the last one stops.
 */
import { it } from "vitest";
import { openDesk } from "../client";
import { showRoute } from "../controls";
import { measureSteps, printWorks } from "./main-thread";
import { aimAt } from "./task-steps";

const ROUNDS = 20;
const MOVES = 3;
const ROW = ".today .tm-row";
const WIDGET_ROW = ".home-widget .tm-row";
/**
 * Matches a placeholder whose horizontal offset is zero, whatever its vertical one:
 * "translate(0px, 120px)" fits and "translate(10px, 0px)" doesn't.
 */
const DROP_PLACE_AT_THE_LEFT = '.react-grid-placeholder[style*="translate(0px"]';
const CARRIED_OVER = '[aria-label="Carried over"]';
const TODAY = '.rd-group[aria-label="Today"]';

it("works through a day among 5,000 tasks", async () => {
  const desk = await openDesk();
  await desk.service.addTasks({ email: desk.user.email, count: 5000 });
  const { page } = await desk.startAs("maja");
  page.setDefaultTimeout(120_000);
  await page.getByText(/tasks left/).waitFor();
  await page.locator("#boot-splash").waitFor({ state: "detached" });
  const link = (route: string) => page.locator(`nav a[href="#${route}"]`);
  const button = (name: string) => page.getByRole("button", { name, exact: true });

  const steps = await measureSteps(page, async (measure) => {
    for (let round = 0; round < ROUNDS; round += 1) {
      await link("/home/habits").click();
      // `ROW` lies within `.today`, so a row that is still there from before would match too
      // early.
      await page.locator(".today").waitFor({ state: "detached" });
      await measure("change to Today", { act: await aimAt(link("/home")), shows: ROW, restMs: 100 });
    }
    for (let round = 0; round < ROUNDS; round += 1) {
      // Aims anew in each round, at whichever row is the third by then.
      const act = await aimAt(page.locator(`${ROW} .tm-row__check`).nth(2));
      await measure("tick a task", { act, shows: ".today__sum", restMs: 300 });
    }
    for (let round = 0; round < ROUNDS; round += 1) {
      // Going back to the list first makes every measured click a change to the widgets.
      await button("List").click();
      await page.locator(ROW).first().waitFor();
      await measure("switch to Widgets", { act: await aimAt(button("Widgets")), shows: WIDGET_ROW, restMs: 100 });
    }
    await button("Edit layout").click();
    await page.getByRole("heading", { name: "Upcoming" }).hover();
    await page.mouse.down();
    // Starts the drag before anything is measured. The button stays down through all the rounds
    // and is released after the loop.
    await page.mouse.move(1000, 300, { steps: 4 });
    for (let round = 0; round < ROUNDS; round += 1) {
      // The pointer waits at 1000, so the first round, to 300, is already a real move, and the
      // rounds then alternate.
      const act = () => page.mouse.move(round % 2 === 0 ? 300 : 1000, 300);
      await measure("drag a widget", { act, shows: DROP_PLACE_AT_THE_LEFT, restMs: 100 });
    }
    await page.mouse.up();
    await link("/home/insights").click();
    for (let round = 0; round < ROUNDS; round += 1) {
      await button("Week").click();
      // The bars of the week have to be on screen first, because the measured step is recognised
      // by the dense ones.
      await page.locator(".day-bars:not(.day-bars--dense)").waitFor();
      await measure("Week to Quarter", { act: await aimAt(button("Quarter")), shows: ".day-bars--dense", restMs: 200 });
    }
    await showRoute(page, "/home/planning/morning");
    for (let round = 0; round < MOVES; round += 1) {
      const act = await aimAt(button("Move all to today"));
      await measure("move all to today", { act, shows: `${TODAY} .rd-check:disabled`, restMs: 600 });
      // Undoing gives the next round tasks to move again, and the wait below makes sure that they
      // are back among those carried over.
      await button("Undo").last().click();
      await page.locator(CARRIED_OVER).waitFor();
      await page.waitForTimeout(3000);
    }
  });

  printWorks("Main-thread work on Today among 5,000 tasks (aim: under 50 ms)", steps);
});
