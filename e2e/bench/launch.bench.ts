import { mkdtempSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { it } from "vitest";
import { BOOT_MIN_SPLASH_MS } from "../../interface/app/boot-splash";
import { type Desk, openDesk } from "../client";
import { median, ratio } from "./figures";

const RUNS = 7;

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
  console.table({
    "launch to the sign-in page, without the splash's least time": {
      ms: Math.round(ownTime),
      "against an empty window": ratio(ownTime, median(empty)),
    },
  });
});
