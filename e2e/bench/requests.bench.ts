import { it } from "vitest";
import { openDesk, showTasks, signIn } from "../client";
import { dragTask, groupTasksBy } from "../task-steps";
import { printTable } from "./figures";

const TASKS = 5000;
const BURST = 50;
/** Longer than any rest between two reads or two stints of writes. */
const QUIET_MS = 7000;
/** Longer than the read that follows own writes may wait. */
const LATE_MS = 32_000;

it("asks the service about 5,000 tasks", { timeout: 900_000 }, async () => {
  const desk = await openDesk();
  const { service, user } = desk;
  // All in the first position, as tasks are until somebody drags one.
  await service.addTasks({ email: user.email, count: TASKS, record: { position: 0 } });
  const { page } = await desk.start();
  page.setDefaultTimeout(120_000);
  const rows = page.locator(".tm-row");

  async function counts() {
    const seen = (await service.requests()).filter(({ path }) => /^\/tasks(\/|$)/.test(path));
    const reads = seen.filter(({ method }) => method === "GET").length;
    return { reads, writes: seen.length - reads };
  }
  async function untilQuiet() {
    let before: string;
    do {
      before = JSON.stringify(await counts());
      await page.waitForTimeout(QUIET_MS);
    } while (before !== JSON.stringify(await counts()));
  }
  const table: Record<string, { reads: number; writes: number }> = {};
  async function count(name: string, step: () => Promise<unknown>) {
    const before = await counts();
    await step();
    await untilQuiet();
    const after = await counts();
    table[name] = { reads: after.reads - before.reads, writes: after.writes - before.writes };
  }
  async function renameElsewhere(title: string, id: string) {
    await service.change({ collection: "tasks", id, changes: { title } });
  }
  const complete = () => rows.nth(2).locator(".tm-row__check").click();

  await count("the first read", async () => {
    await signIn(page, user);
    await showTasks(page, "Overdue");
  });
  const id = (await rows.first().getAttribute("data-task-id")) ?? "";

  await count("one edit elsewhere", async () => {
    await renameElsewhere("Renamed", id);
    await page.getByText("Renamed").waitFor();
  });
  await count(`${BURST} edits elsewhere, ten a second`, async () => {
    for (let edit = 1; edit <= BURST; edit += 1) {
      await renameElsewhere(`Renamed ${edit} times`, id);
      await page.waitForTimeout(100);
    }
    await page.getByText(`Renamed ${BURST} times`).waitFor();
  });
  await count("one own edit", complete);
  await count("… and in the half minute after it", () => page.waitForTimeout(LATE_MS - QUIET_MS));
  await count("ten own edits, one a second, and the half minute after them", async () => {
    for (let edit = 0; edit < 10; edit += 1) {
      await complete();
      await page.waitForTimeout(1000);
    }
    await page.waitForTimeout(LATE_MS - QUIET_MS);
  });

  await groupTasksBy(page, "None");
  await count("the first drag", () => dragTask(page, rows.nth(1), rows.nth(6)));
  await count("the next drag", () => dragTask(page, rows.nth(1), rows.nth(8)));
  printTable("Requests among 5,000 tasks", table);
});
