import type { Page } from "playwright-core";
import { it } from "vitest";
import { openDesk } from "../client";
import { median } from "./figures";

const RUNS = 7;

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
  const rows: Record<string, object> = {};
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
  console.table(rows);
});
