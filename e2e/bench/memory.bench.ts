/*
 * Drives the app through thousands of page changes and prints how its memory develops, for the
 * main process and for the page. The main process is read by a signal that makes a preloaded
 * script write its figures to a file, the page through the browser's debugging protocol. Both
 * collect garbage before they are read, so that what counts is memory still held. The script has
 * to be written before the app starts, because it is passed in through the environment. No limit
 * is checked: the result is the printed table.
 */
import { existsSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { CDPSession, Page } from "playwright-core";
import { expect, it } from "vitest";
import { z } from "zod";
import { type Desk, openDesk } from "../client";
import { settle } from "../controls";
import { showTeamTasks } from "../teams";
import { printTable, ratio } from "./figures";

/** Page changes before the first measurement, during which code is still being compiled and caches fill. */
const WARM_UP = 200;
/**
 * Measured in two halves of 1,000, so the readings come after 200, 1,200 and 2,200 changes in all.
 * Each count has to be a multiple of the ten stops, because a fraction of a round is dropped.
 */
const SWITCHES = 2000;

interface Stop {
  route: string;
  /** A selector for an element that only this page has, and only once it has loaded. */
  shows: string;
}

/** Changes pages from within the page, because a test's own selectors would keep removed elements in memory. */
const goRound = (page: Page, stops: Stop[], switches: number): Promise<void> =>
  page.evaluate(async (round) => {
    for (const { route, shows } of round) {
      location.hash = route;
      const giveUp = Date.now() + 30_000;
      // Looks only after a frame has passed, since right after the address changes the page before
      // is still in the document and could match.
      do {
        await new Promise(requestAnimationFrame);
        if (Date.now() > giveUp) {
          throw new Error(`${route} doesn't show ${shows}`);
        }
      } while (!document.querySelector(shows) || document.querySelector("#main-content [aria-busy=true]"));
    }
  }, Array.from({ length: switches / stops.length }, () => stops).flat());

/** Lets the main process write its memory use into a file when it receives a signal. */
function watchMainProcess({ folder }: Desk) {
  const script = join(folder, "tell-memory.cjs");
  const told = join(folder, "memory.json");
  writeFileSync(
    script,
    `process.on("SIGUSR2", () => {
       gc();
       require("node:fs").writeFileSync(${JSON.stringify(told)}, JSON.stringify(process.memoryUsage()));
     });
     // The browser ignores some changes of the address when they come faster than a person could make them.
     process.nextTick(() => require("electron").app.commandLine.appendSwitch("disable-ipc-flooding-protection"));`,
  );
  return {
    env: { NODE_OPTIONS: `--expose-gc --require ${JSON.stringify(script)}` },
    async read(pid: number) {
      // An old file would end the wait below at once, with the figures of the reading before.
      rmSync(told, { force: true });
      process.kill(pid, "SIGUSR2");
      // An empty file also counts as not yet written, because its text is falsy.
      await expect.poll(() => existsSync(told) && readFileSync(told, "utf8")).toBeTruthy();
      return z.object({ heapUsed: z.number(), rss: z.number() }).parse(JSON.parse(readFileSync(told, "utf8")));
    },
  };
}

async function readPage(devtools: CDPSession) {
  // The first collection frees the script's objects, and only then can the second free the elements that they held.
  await devtools.send("HeapProfiler.collectGarbage");
  await devtools.send("HeapProfiler.collectGarbage");
  return { ...(await devtools.send("Runtime.getHeapUsage")), ...(await devtools.send("Memory.getDOMCounters")) };
}

it("switches pages for a long time", { timeout: 1_800_000 }, async () => {
  const desk = await openDesk();
  const mainProcess = watchMainProcess(desk);
  const { page, pid } = await desk.startSignedIn({ env: mainProcess.env });
  const devtools = await page.context().newCDPSession(page);
  const taskId = await page.evaluate(() => document.querySelector("[data-task-id]")?.getAttribute("data-task-id"));
  const teamTasks = await showTeamTasks(page, "Spring launch");
  const settings = { route: "/home/settings", shows: "#main-content .set-panel" };
  // The last stop differs from the first, so going round again is a real change of page. Settings
  // stand between the board and the team's tasks, because the team's selector would also match the
  // tasks on the board.
  const stops: Stop[] = [
    { route: "/home/tasks?view=list", shows: "[data-view=list] [data-task-id]" },
    { route: `/home/tasks/${taskId}?view=list`, shows: ".tasks-split--detail textarea" },
    { route: "/home/archive", shows: ".archive-tabs" },
    { route: "/home/tasks?view=board", shows: "[data-view=board] [data-task-id]" },
    settings,
    { route: teamTasks, shows: "[data-task-id]" },
    { route: "/home?view=list", shows: ".today .tm-row" },
    { route: "/home/insights", shows: ".trend svg" },
    { route: "/home?view=widgets", shows: ".home-widget .tm-row" },
    settings,
  ];

  const readAfter = async (switches: number) => {
    await goRound(page, stops, switches);
    await settle(page);
    const [main, window] = [await mainProcess.read(pid), await readPage(devtools)];
    return {
      "main process: heap, kB": main.heapUsed / 1000,
      "main process: resident, kB": main.rss / 1000,
      "page: heap, kB": window.usedSize / 1000,
      "page: nodes": window.nodes,
      "page: listeners": window.jsEventListeners,
    };
  };
  // The entries are awaited one after another, so each reading builds on the page changes before
  // it.
  const readings = [await readAfter(WARM_UP), await readAfter(SWITCHES / 2), await readAfter(SWITCHES / 2)];
  const [early = [], halfway = [], late = []] = readings.map(Object.values<number>);
  printTable(
    `Memory over ${SWITCHES} page switches`,
    Object.fromEntries(
      Object.keys(readings[0] ?? {}).map((name, row) => [name, describe(early[row], halfway[row], late[row])]),
    ),
  );
});

const describe = (early = 0, halfway = 0, late = 0) => ({
  early: Math.round(early),
  halfway: Math.round(halfway),
  late: Math.round(late),
  "late against early": ratio(late, early),
  "against halfway": ratio(late, halfway),
});
