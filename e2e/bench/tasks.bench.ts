import type { Locator } from "playwright-core";
import { expect, it } from "vitest";
import { openDesk, showTasks, signIn } from "../client";
import { showRoute } from "../controls";
import { groupTasksBy, showView } from "../task-screens";
import { measureMainThread } from "./main-thread";

const TASKS = 5000;
const RUNS = 3;
/** Long enough for what follows a step by itself: its motion, the service's answer, the refresh. */
const AFTERMATH_MS = 1200;

it("works among 5,000 tasks", async () => {
  const desk = await openDesk();
  await desk.service.addTasks({ email: desk.user.email, count: TASKS });
  const { page } = await desk.start();
  page.setDefaultTimeout(120_000);
  await signIn(page, desk.user);
  await showTasks(page, "Overdue");
  const { mouse, keyboard } = page;

  const samples = new Map<string, { longest: number; total: number }[]>();
  const measure = async (name: string, step: () => Promise<unknown>) => {
    await page.waitForTimeout(AFTERMATH_MS);
    const sample = await measureMainThread(page, async () => {
      await step();
      await page.waitForTimeout(AFTERMATH_MS);
    });
    samples.set(name, [...(samples.get(name) ?? []), sample]);
  };
  /** Found beforehand: looking for an element is work of the main thread too. */
  const middleOf = async (element: Locator): Promise<[number, number]> => {
    const { x, y, width, height } = (await element.boundingBox()) ?? expect.unreachable("Not in sight");
    return [x + width / 2, y + height / 2];
  };
  const drag = async (name: string, source: Locator, target: Locator) => {
    const [from, [x, y]] = [await middleOf(source), await middleOf(target)];
    await measure(name, async () => {
      await mouse.move(...from);
      await mouse.down();
      await mouse.move(x, y + 8, { steps: 12 });
      await mouse.up();
    });
  };
  const scroll = (name: string) =>
    measure(name, async () => {
      await mouse.move(400, 400);
      for (const step of [...Array(30).fill(400), -30 * 400]) {
        await mouse.wheel(0, step);
      }
    });
  const open = async (name: string) => {
    await showRoute(page, "/home/notes");
    await page.locator(".tasks-list-view").waitFor({ state: "detached" });
    await measure(name, () => showRoute(page, "/home/tasks"));
  };
  const rows = page.locator(".tm-row");
  const cardsOf = (column: number) => page.locator(".board__col").nth(column).locator(".tm-card");

  for (let run = 0; run < RUNS; run += 1) {
    await open("opening the list, by date");
    await scroll("scrolling the list");

    const check = await middleOf(rows.nth(2).locator(".tm-row__check"));
    await measure("completing a task", () => mouse.click(...check));

    await page.getByLabel("Search tasks").focus();
    await measure("typing in the search", () => keyboard.type("task 1", { delay: 60 }));
    await page.getByLabel("Search tasks").clear();
    await page.getByLabel("Search tasks").blur();

    const board = await middleOf(page.getByLabel("Task views").getByText("Board"));
    await measure("switching to the board", () => mouse.click(...board));
    await scroll("scrolling a column");
    await drag("dragging a card to another column", cardsOf(0).nth(1), cardsOf(1).nth(1));
    for (const view of ["timeline", "table"]) {
      await measure(`switching to the ${view}`, () => showRoute(page, `/home/tasks?view=${view}`));
      await scroll(`scrolling the ${view}`);
    }
    await showView(page, "List");
  }
  await groupTasksBy(page, "None");
  for (let run = 0; run < RUNS; run += 1) {
    await open("opening the list, ungrouped");
  }
  // Last, because a list's first new order writes a position for nearly every task, one after another.
  for (let run = 0; run < RUNS; run += 1) {
    await drag("dragging a row within the list", rows.nth(1), rows.nth(6));
  }

  const figures = (values: number[]) => values.map(Math.round).join(", ");
  console.table(
    Object.fromEntries(
      [...samples].map(([name, runs]) => [
        name,
        {
          "longest task, ms": figures(runs.map(({ longest }) => longest)),
          "all work, ms": figures(runs.map(({ total }) => total)),
        },
      ]),
    ),
  );
});
