import type { Page } from "playwright-core";
import { it } from "vitest";
import { openDesk } from "../client";
import { median, printTable, ratio } from "./figures";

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
  const placeholder: number[] = [];
  const measure = async (route: string) => {
    const times: number[] = [];
    let requests = 0;
    for (let run = 0; run < RUNS; run += 1) {
      await changePage(page, "/home/goals");
      placeholder.push(await changePage(page, "/home/notes"));
      const before = await countRequests();
      times.push(await changePage(page, route));
      requests += (await countRequests()) - before;
    }
    return { ms: median(times), requests: requests / RUNS };
  };
  const row = ({ ms, requests }: Awaited<ReturnType<typeof measure>>) => ({
    ms: Math.round(ms),
    "against a page with nothing on it": ratio(ms, median(placeholder)),
    "requests a change": +requests.toFixed(1),
  });
  const tasks = await measure("/home/tasks");
  // The archive reads afresh each time it is opened.
  const archive = await measure("/home/archive");
  printTable("Changing the page", { "to the tasks": row(tasks), "to the archive": row(archive) });
});
