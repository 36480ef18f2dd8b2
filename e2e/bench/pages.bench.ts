import type { Page } from "playwright-core";
import { it } from "vitest";
import { openDesk } from "../client";
import { median, printTable, ratio } from "./figures";

const RUNS = 7;

/** An address without a page: it shows only "This page doesn't exist", and stays that small whatever is built. */
const NOWHERE = "/home/nowhere";

/** Changes the page, by the sidebar's link if there is one. Returns the milliseconds until it is painted. */
const changePage = (page: Page, route: string): Promise<number> =>
  page.evaluate(async (hash) => {
    const link = document.querySelector<HTMLElement>(`nav a[href="${hash}"]`);
    const hasArrived = () => (link ? link.ariaCurrent : document.body.textContent.includes("This page doesn't exist"));
    const frame = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    const started = performance.now();
    if (link) {
      link.click();
    } else {
      window.location.hash = hash;
    }
    do {
      await frame();
    } while (!hasArrived() || document.querySelector("#main-content [aria-busy=true]"));
    return performance.now() - started;
  }, `#${route}`);

it("changes pages", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const countRequests = async () => (await desk.service.requests()).length;
  const empty: number[] = [];
  const measure = async (route: string) => {
    const times: number[] = [];
    let requests = 0;
    for (let run = 0; run < RUNS; run += 1) {
      await changePage(page, NOWHERE);
      // Going from one empty page to another measures the change alone, without removing a page.
      empty.push(await changePage(page, `${NOWHERE}/either`));
      const before = await countRequests();
      times.push(await changePage(page, route));
      requests += (await countRequests()) - before;
    }
    return { ms: median(times), requests: requests / RUNS };
  };
  const row = ({ ms, requests }: Awaited<ReturnType<typeof measure>>) => ({
    ms: Math.round(ms),
    "against a page with nothing on it": ratio(ms, median(empty)),
    "requests a change": +requests.toFixed(1),
  });
  const tasks = await measure("/home/tasks");
  // Unlike the others, the archive is read from the service each time it is opened.
  const archive = await measure("/home/archive");
  const teams = await measure("/home/teams");
  printTable("Changing the page", {
    "to the tasks": row(tasks),
    "to the archive": row(archive),
    "to the teams": row(teams),
  });
});
