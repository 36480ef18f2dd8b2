/*
 * Measures the command palette among many records, and then an inbox of 2,000 notifications. The
 * first test fills the service, visits the pages that load the lists into the client, and only
 * then records the main thread while the palette opens and takes keys. The second compares the
 * service's log of requests before and after the inbox opens, and times the clearing. Both print
 * their figures beside a limit or an aim without asserting them.
 */
import { it } from "vitest";
import { openDesk } from "../client";
import { showRoute } from "../controls";
import { showInbox } from "../inbox-steps";
import { printTable } from "./figures";
import { measureSteps, printWorks } from "./main-thread";

const ROUNDS = 10;

/** Collections that the palette can only search after their page has loaded them. */
const CACHED_LISTS = {
  goals: "/home/goals",
  habits: "/home/habits",
  routines: "/home/habits?tab=routines",
  "recurring-tasks": "/home/recurring-tasks",
  templates: "/home/templates",
  notes: "/home/notes",
  projects: "/home/projects",
};

it("opens the palette and types in it among 5,000 tasks, 300 teams and 200 of everything else", async () => {
  const desk = await openDesk();
  const { email } = desk.user;
  await desk.service.addTasks({ email, count: 5000 });
  for (const collection of Object.keys(CACHED_LISTS)) {
    const owned = await desk.service.owned({ email, collection });
    // An existing personal record serves as the pattern, so the copies have the other fields of
    // their collection. Its `id` is blanked in `record`, because 200 copies can't share it.
    const model = owned.find(({ teamId, lifeContext }) => !teamId && lifeContext !== "business");
    const record = { ...model, id: undefined, title: `${collection} {n}` };
    await desk.service.addMany({ email, collection, count: 200, record });
  }
  const { page } = await desk.startAs("maja");
  await page.evaluate(async () => {
    for (let number = 1; number <= 300; number += 1) {
      await window.teams.create({ name: `Team ${number}`, lifeContext: "personal" });
    }
  });
  // The last route is none of the cached lists, so the palette isn't measured on top of one of
  // them.
  for (const route of [...Object.values(CACHED_LISTS), "/home/nowhere"]) {
    await showRoute(page, route);
    await page.waitForTimeout(2000);
  }

  const works = await measureSteps(page, async (measure) => {
    for (let round = 0; round < ROUNDS; round += 1) {
      await measure("opening", { act: () => page.keyboard.press("Control+k"), shows: ".palette", restMs: 200 });
      // Each of these keys changes the palette's results.
      for (const key of "1234") {
        // The digits add up to "1", "12", "123" and "1234", which gives 40 samples in ten rounds.
        await measure("a key", { act: () => page.keyboard.press(key), shows: ".palette__results" });
      }
      // The next opening is recognised by `.palette` appearing, so the old one must be gone first.
      await page.keyboard.press("Escape");
      await page.locator(".palette").waitFor({ state: "detached" });
    }
  });
  printWorks("Command palette (aim: under 50 ms)", works);
});

it("opens and clears an inbox of 2,000", async () => {
  const desk = await openDesk();
  const { email } = desk.user;
  await desk.service.notify({ email, count: 2000, notification: { type: "system", title: "Notice {n}" } });
  const { page } = await desk.startSignedIn();
  // Counts from the start of the log, so only the difference between two calls tells what the
  // inbox itself has read.
  const countReads = async () =>
    (await desk.service.requests()).filter(({ method, path }) => method === "GET" && path.includes("/notifications"))
      .length;
  const before = await countReads();
  await showInbox(page);
  const reads = (await countReads()) - before;

  await page.getByRole("button", { name: "More actions" }).click();
  await page.getByRole("menuitem", { name: "Clear all" }).click();
  // The clock starts after the menu, so it covers the confirming click and the wait for the
  // message.
  const begun = performance.now();
  await page.getByRole("alertdialog").getByRole("button", { name: "Clear all" }).click();
  await page.getByText("All notifications cleared").waitFor({ timeout: 120_000 });
  const seconds = ((performance.now() - begun) / 1000).toFixed(1);
  // Asks the service and not the page, so it counts what is really left.
  const left = (await desk.service.owned({ email, collection: "notifications" })).length;
  printTable("Inbox of 2,000", {
    "reads on opening": { figure: reads, limit: 2 },
    "left after Clear all": { figure: left, limit: 0 },
    "seconds for Clear all": { figure: seconds, limit: "" },
  });
});
