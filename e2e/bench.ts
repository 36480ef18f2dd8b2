import { execFileSync } from "node:child_process";
import { mkdtempSync, truncateSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { taskListResponseSchema } from "@shared/productivity/tasks";
import type { Page } from "playwright-core";
import { afterAll, it } from "vitest";
import { BOOT_MIN_SPLASH_MS } from "../interface/app/boot-splash";
import { type Desk, openDesk, pickFile } from "./client";

const RUNS = 7;
const rows: Record<string, object> = {};
afterAll(() => console.table(rows));

const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN;

/** The same shell with nothing in it: what no client could be faster than. */
function emptyWindow(folder: string): string {
  writeFileSync(
    join(folder, "index.html"),
    "<!doctype html><title>Empty</title><script>performance.mark('page')</script>",
  );
  writeFileSync(
    join(folder, "main.cjs"),
    `const { app, BrowserWindow } = require("electron");
     app.whenReady().then(() => new BrowserWindow({ width: 1280, height: 800 }).loadFile(__dirname + "/index.html"));`,
  );
  return join(folder, "main.cjs");
}

/** From the start of the process until the first page stood, by the page's own clock. */
async function launch(desk: Desk, main?: string): Promise<number> {
  const started = Date.now();
  const client = await desk.start({
    ...(main && { main }),
    env: { XDG_CONFIG_HOME: mkdtempSync(join(desk.folder, "config-")) },
  });
  const stood = await client.page.waitForFunction(() => {
    const [mark] = performance.getEntriesByName("page");
    return mark && performance.timeOrigin + mark.startTime;
  });
  const took = Number(await stood.jsonValue()) - started;
  await client.end();
  return took;
}

it("launches", async () => {
  const empty: number[] = [];
  const signInPage: number[] = [];
  const desk = await openDesk();
  const main = emptyWindow(desk.folder);
  await launch(desk);
  for (let run = 0; run < RUNS; run += 1) {
    empty.push(await launch(desk, main));
    signInPage.push(await launch(desk));
  }
  const ownTime = median(signInPage) - BOOT_MIN_SPLASH_MS;
  rows["launch to the sign-in page, without the splash's least time"] = {
    ms: Math.round(ownTime),
    "against an empty window": `${(ownTime / median(empty)).toFixed(2)} ×`,
  };
});

it("reads records", async () => {
  const { page, end } = await (await openDesk()).startSignedIn();
  const { tasks } = await page.evaluate(() => window.tasks.list({ lifeContext: "personal" }));
  await end();
  const text = JSON.stringify({ tasks: Array.from({ length: 5000 }, (_, index) => tasks[index % tasks.length]) });
  const time = (read: () => void) => {
    const times = Array.from({ length: 21 }, () => {
      const started = performance.now();
      read();
      return performance.now() - started;
    });
    return median(times);
  };
  const parse = time(() => JSON.parse(text));
  const both = time(() => taskListResponseSchema.parse(JSON.parse(text)));
  rows["reading 5,000 tasks"] = { ms: Math.round(both), "against JSON.parse": `${(both / parse).toFixed(2)} ×` };
});

/** From the click on a link of the sidebar until the loaded page is painted. */
const changePage = (page: Page, route: string): Promise<number> =>
  page.locator(`nav a[href="#${route}"]`).evaluate(async (link: HTMLElement) => {
    const frame = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    const started = performance.now();
    link.click();
    do {
      await frame();
    } while (!link.ariaCurrent || document.querySelector("#main-content [aria-busy=true]"));
    return performance.now() - started;
  });

it("changes pages", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await page.locator("#boot-splash").waitFor({ state: "detached" });
  const countRequests = async () => (await desk.service.requests()).length;
  // The archive reads afresh each time it is opened.
  for (const route of ["/home", "/home/tasks", "/home/archive"]) {
    const times: number[] = [];
    let requests = 0;
    for (let run = 0; run < RUNS; run += 1) {
      await changePage(page, "/home/notes");
      const before = await countRequests();
      times.push(await changePage(page, route));
      requests += (await countRequests()) - before;
    }
    rows[`changing to ${route}`] = {
      ms: Math.round(median(times)),
      "requests a change": +(requests / RUNS).toFixed(1),
    };
  }
});

/** How far a process grows while something runs. */
async function growth(pid: number, run: () => Promise<unknown>): Promise<object> {
  const read = () => Number(execFileSync("ps", ["-o", "rss=", "-p", String(pid)])) / 1024;
  const before = read();
  let most = before;
  const watch = setInterval(() => {
    most = Math.max(most, read());
  }, 100);
  const started = performance.now();
  await run();
  clearInterval(watch);
  return {
    ms: Math.round(performance.now() - started),
    "memory of the main process": `+${Math.round(most - before)} MB`,
  };
}

it("moves a gigabyte each way", async () => {
  const desk = await openDesk();
  const path = join(desk.folder, "large.bin");
  writeFileSync(path, "");
  truncateSync(path, 1024 ** 3);
  const { page, pid, tell } = await desk.startSignedIn();
  await page.evaluate(() => document.body.insertAdjacentHTML("beforeend", '<input type="file" id="picker">'));
  await pickFile(page, "#picker", path);

  let url = "";
  rows["uploading 1 GB"] = await growth(pid, async () => {
    url = await page.evaluate(async () => {
      const [task] = (await window.tasks.list({ lifeContext: "personal" })).tasks;
      const [file] = document.querySelector<HTMLInputElement>("#picker")?.files ?? [];
      const changed = task && file && (await window.tasks.uploadAttachment(task.id, file));
      return changed?.attachments.at(-1)?.url ?? "";
    });
  });
  tell({ type: "savePath", path });
  rows["downloading 1 GB"] = await growth(pid, () =>
    page.evaluate((from) => window.tasks.downloadAttachment(from, "large.bin"), url),
  );
});
