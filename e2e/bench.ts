import { mkdtempSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { taskListResponseSchema } from "@shared/productivity/tasks";
import { afterAll, it } from "vitest";
import { BOOT_MIN_SPLASH_MS } from "../interface/app/boot-splash";
import { openDesk, signIn } from "./client";

const RUNS = 7;
const desk = await openDesk();
const rows: Record<string, object> = {};
afterAll(async () => {
  console.table(rows);
  await desk.clear();
});

const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN;

/** The same shell with nothing in it: what no client could be faster than. */
function emptyWindow(): string {
  const folder = mkdtempSync(join(tmpdir(), "tarnivex-empty-"));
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
async function launch(main?: string): Promise<number> {
  const started = Date.now();
  const client = await desk.start({
    ...(main && { main }),
    env: { XDG_CONFIG_HOME: mkdtempSync(join(tmpdir(), "tarnivex-bench-")) },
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
  const main = emptyWindow();
  await launch();
  for (let run = 0; run < RUNS; run += 1) {
    empty.push(await launch(main));
    signInPage.push(await launch());
  }
  const ownTime = median(signInPage) - BOOT_MIN_SPLASH_MS;
  rows["launch to the sign-in page, without the splash's least time"] = {
    ms: Math.round(ownTime),
    "against an empty window": `${(ownTime / median(empty)).toFixed(2)} ×`,
  };
});

it("reads records", async () => {
  const { page, end } = await desk.start();
  await signIn(page, desk.user);
  const { tasks } = await page.evaluate(async () => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return window.tasks.list({ lifeContext: "personal" });
  });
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
