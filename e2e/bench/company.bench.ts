/*
 * Measures what the client costs in a large company, on one page that stays open throughout. Page
 * changes, typing, choosing a request and generating reports run inside `measureSteps`, which
 * yields main-thread work for each step. Two figures follow outside it: how many task lists a
 * report reads again after one task has changed, and how long the main process takes to answer
 * while a long PDF is exported. The figures are printed beside their aims and not asserted, so a
 * slow result doesn't fail the test, but a step without a visible result does.
 */
import { join } from "node:path";
import { it } from "vitest";
import { openDesk } from "../client";
import { pickOption } from "../company-steps";
import { showRoute } from "../controls";
import { findTeamId } from "../teams";
import { percentile, printTable } from "./figures";
import { measureSteps, printWorks } from "./main-thread";
import { aimAt } from "./task-steps";

/**
 * A multiple of both the four keys in `typeInto` and the six rows of the queue, so each key and
 * each row is used equally often.
 */
const ROUNDS = 12;
const PDF_ROWS = 10_000;
/**
 * `rest` follows `/company/<id>`, and `shows` selects something on that page. Neighbours differ,
 * also from the last entry back to the first, so every measured click really changes the page.
 */
const PAGES = [
  { rest: "/departments", shows: '.company-table [aria-label^="More actions"]' },
  { rest: "/approvals", shows: ".queue-row" },
  { rest: "", shows: ".metric-strip" },
  { rest: "/admin", shows: ".company-admin" },
];
const REPORTS = [
  "Tasks completed and overdue",
  "Team workload",
  "Approvals",
  "Automation runs",
  "Department overview",
  "Project health",
];

it("works in a company of 2,000 people with 20,000 tasks", async () => {
  const desk = await openDesk();
  const { email } = desk.user;
  const { id } = await desk.service.addLargeCompany({ email });
  const { page, tell } = await desk.startAs("maja");
  page.setDefaultTimeout(120_000);
  const show = (rest: string) => showRoute(page, `/company/${id}${rest}`);
  const generate = page.getByRole("button", { name: "Generate report" });
  await show("/reports");
  await page.getByRole("article").waitFor();
  // Visits each page once beforehand, so that its first load isn't counted in the measured
  // changes.
  for (const { rest, shows } of PAGES) {
    await show(rest);
    await page.locator(shows).first().waitFor({ state: "attached" });
  }

  const steps = await measureSteps(page, async (measure) => {
    for (const { rest, shows } of [...PAGES, ...PAGES, ...PAGES]) {
      const act = await aimAt(page.locator(`nav a[href="#/company/${id}${rest}"]`).first());
      await measure("change of page", { act, shows, restMs: 200 });
    }
    // The keys go to whichever field has the focus, so the caller fills that field first. Four
    // rounds turn "person" into "person1", "person17", "person1" and "person" again. The text is
    // therefore back where it began after twelve rounds.
    async function typeInto(name: string, shows: string) {
      const keys = ["1", "7", "Backspace", "Backspace"];
      for (let round = 0; round < ROUNDS; round += 1) {
        await measure(name, { act: () => page.keyboard.press(keys[round % keys.length] ?? ""), shows, restMs: 50 });
      }
    }
    await show("/admin/members");
    await page.getByRole("list", { name: "Members" }).waitFor();
    await page.getByLabel("Search members").fill("person");
    await typeInto("key in the member search", ".company-table");

    await show("/approvals/new");
    // The trailing space makes the typed digits part of a name such as "Project 17". The old
    // listbox has to be gone before the next turn, because both use the same label for their
    // filter.
    for (const select of ["Subject", "Add approver"]) {
      await page.getByRole("combobox", { name: select, exact: true }).click();
      await page.getByLabel("Filter options").fill(select === "Subject" ? "Project " : "Person ");
      await typeInto(`key in "${select}"`, ".app-select__list");
      await page.getByRole("option").first().click();
      await page.getByRole("listbox").waitFor({ state: "detached" });
    }

    await show("/approvals");
    for (let round = 0; round < ROUNDS; round += 1) {
      // Takes the rows with index 1 to 6 and then starts over: round 5 takes 6 and round 6 takes
      // 1. No row is chosen twice in a row, which would leave the shown request unchanged.
      const act = await aimAt(page.locator(".queue-row").nth(1 + (round % 6)));
      await measure("choose a request", { act, shows: ".approval", restMs: 100 });
    }

    await show("/reports");
    await page.getByRole("article").waitFor();
    for (const kind of REPORTS) {
      await pickOption(page, "Report", kind);
      await measure(`report: ${kind}`, { act: await aimAt(generate), shows: ".report > header > h2", restMs: 100 });
    }
  });
  printWorks("Main-thread work in a large company (aim: under 50 ms, a report under 200 ms)", steps);

  // After half a minute, a report reads every list again. The next one only reads what has changed since.
  const teamId = await findTeamId(page, "Team 1");
  // The old report stays on the page until the new one replaces it, so only a different time
  // proves that the new one is there.
  async function regenerate() {
    const shown = await page.locator(".report time").getAttribute("datetime");
    await generate.click();
    await page.locator(`.report time:not([datetime="${shown}"])`).waitFor();
  }
  await page.waitForTimeout(31_000);
  await regenerate();
  const seenBefore = (await desk.service.requests()).length;
  await desk.service.addTasks({ email, teamId, count: 1, lifeContext: "business" });
  await page.waitForTimeout(500);
  await regenerate();
  // Only requests made after the full reading count. The table counts distinct paths, so several
  // requests for the same list are one.
  const reads = (await desk.service.requests()).slice(seenBefore).filter(({ path }) => path.endsWith("/tasks"));

  tell({ type: "savePath", path: join(desk.folder, "long.pdf") });
  const waits = await page.evaluate(async (length) => {
    const columns = ["Task", "Team", "Assignee", "Due", "Days late"].map((label) => ({ key: label, label }));
    const cellsOf = (row: number) => Object.fromEntries(columns.map(({ key }) => [key, `${key} ${row}`]));
    const tables = [{ title: "Long", columns, rows: Array.from({ length }, (_, row) => ({ cells: cellsOf(row) })) }];
    const generatedAt = new Date().toISOString();
    const document = { title: "Long", subtitle: "", generatedAt, metrics: [], charts: [], tables, notes: [] };
    let isSaved = false;
    const saving = window.reports.export({ format: "pdf", fileName: "long", document }).finally(() => {
      isSaved = true;
    });
    const times: number[] = [];
    // The export is deliberately not awaited before this loop. Each turn sends one question and
    // waits for its answer, which also lets `isSaved` change. A failed export sets it too, and
    // `await saving` then throws its error.
    while (!isSaved) {
      const asked = performance.now();
      await window.app.isWindowMaximized();
      times.push(performance.now() - asked);
    }
    await saving;
    return times;
  }, PDF_ROWS);
  // The first answer waits until the report has been handed over to the main process.
  const [handover = Number.NaN, ...besideWriting] = waits;
  printTable("Reports in a large company", {
    "teams read after one task changed": { figure: new Set(reads.map(({ path }) => path)).size, aim: "1" },
    "ms until 10,000 rows have been handed over": { figure: Math.round(handover), aim: "" },
    "ms for an answer beside their PDF, p95": {
      figure: Math.round(percentile(besideWriting, 0.95)),
      aim: "under 100",
    },
    "the same, longest": { figure: Math.round(Math.max(...besideWriting)), aim: "under 100" },
  });
});
