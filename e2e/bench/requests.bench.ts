import { it } from "vitest";
import { openDesk, showTasks, signIn } from "../client";
import { dragTask, groupTasksBy } from "../task-steps";
import { printTable } from "./figures";

const TASKS = 5000;
/** The first drag writes nearly every task, at a hundred in five seconds, so this list is shorter. */
const DRAG_TASKS = 300;
const BURST = 50;
/** After this time without requests, the client is idle. Longer than any pause between reads or writes. */
const QUIET_MS = 7000;
/** The client may postpone the reload after its own writes for nearly this long. */
const LATE_MS = 32_000;

async function startCounting(tasks: number) {
  const desk = await openDesk();
  const { service, user } = desk;
  // All tasks have the first position, as they do until somebody drags one.
  await service.addTasks({ email: user.email, count: tasks, record: { position: 0 } });
  const { page } = await desk.start();
  page.setDefaultTimeout(120_000);

  async function counts() {
    const seen = (await service.requests()).filter(({ path }) => /^\/tasks(\/|$)/.test(path));
    const reads = seen.filter(({ method }) => method === "GET").length;
    return { reads, writes: seen.length - reads };
  }
  let wroteAt = Number.NEGATIVE_INFINITY;
  const table: Record<string, { reads: number; writes: number }> = {};

  /** Counts requests until the client is idle. With `late`, also waits for the reload after the last write. */
  async function count(name: string, step: () => Promise<unknown>, { late = false } = {}) {
    const before = await counts();
    await step();
    let after = before;
    let askedAt = Date.now();
    while (Date.now() < Math.max(askedAt + QUIET_MS, late ? wroteAt + LATE_MS : 0)) {
      await page.waitForTimeout(250);
      const now = await counts();
      if (now.writes > after.writes) {
        wroteAt = Date.now();
      }
      if (now.reads + now.writes > after.reads + after.writes) {
        askedAt = Date.now();
      }
      after = now;
    }
    table[name] = { reads: after.reads - before.reads, writes: after.writes - before.writes };
  }

  await count("the first read", async () => {
    await signIn(page, user);
    await showTasks(page, "Overdue");
  });
  return { service, page, rows: page.locator(".tm-row"), count, table };
}

async function countEdits() {
  const { service, page, rows, count, table } = await startCounting(TASKS);
  const id = (await rows.first().getAttribute("data-task-id")) ?? "";
  const renameElsewhere = (title: string) => service.change({ collection: "tasks", id, changes: { title } });

  await count("one edit elsewhere", async () => {
    await renameElsewhere("Renamed");
    await page.getByText("Renamed").waitFor();
  });
  await count(`${BURST} edits elsewhere, ten a second`, async () => {
    for (let edit = 1; edit <= BURST; edit += 1) {
      await renameElsewhere(`Renamed ${edit} times`);
      await page.waitForTimeout(100);
    }
    await page.getByText(`Renamed ${BURST} times`).waitFor();
  });
  await count("ten own edits, one a second", async () => {
    for (let edit = 0; edit < 10; edit += 1) {
      await rows.nth(2).locator(".tm-row__check").click();
      await page.waitForTimeout(1000);
    }
  });
  await count("… and in the half minute after them", async () => {}, { late: true });
  return table;
}

async function countDrags() {
  const { page, rows, count, table } = await startCounting(DRAG_TASKS);
  await groupTasksBy(page, "None");
  await count("the first drag, and the half minute after it", () => dragTask(page, rows.nth(1), rows.nth(6)), {
    late: true,
  });
  await count("the next drag", () => dragTask(page, rows.nth(1), rows.nth(8)));
  return table;
}

it("counts the requests about tasks", { timeout: 300_000 }, async () => {
  // Both can run at the same time, because they measure no times and mostly wait.
  const [edits, drags] = await Promise.all([countEdits(), countDrags()]);
  printTable("Requests among 5,000 tasks", edits);
  printTable(`Requests among ${DRAG_TASKS} tasks`, drags);
});
