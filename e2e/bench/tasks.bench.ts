/*
 * Runs the exercises among few tasks and among many, and prints how the times compare. `workAmong`
 * opens a desk for each count, fills it and returns the measured work by the name of its step. The
 * test looks up the steps of the large run in the small one by these names, and puts the scrolls
 * in a table of their own.
 */
import { it } from "vitest";
import { openDesk, showTasks, signIn } from "../client";
import { findTeamId } from "../teams";
import { median, percentile, printTable, ratio } from "./figures";
import { longTasks, measureSteps, sum, type Work } from "./main-thread";
import { EXERCISES, TEAM, WHEEL_TURNS } from "./task-steps";

const MANY = 5000;
const FEW = 50;

/**
 * Serves for the names of exercises, such as "scrollPersonal", and for those of steps, such as
 * "scroll the list". Both have to keep this beginning.
 */
const isScrolling = (name: string) => name.startsWith("scroll");

async function workAmong(count: number, rounds: number): Promise<Map<string, Work[]>> {
  const desk = await openDesk();
  const { email } = desk.user;
  // The positions have gaps, as in a list that has been ordered before. Without them, the first drag writes most tasks.
  await desk.service.addTasks({ email, count, positionStep: 1024 });
  const { page, end } = await desk.start();
  page.setDefaultTimeout(120_000);
  await signIn(page, desk.user);
  await showTasks(page, "Overdue");
  // The team's tasks come after the sign-in because `findTeamId` needs the page. They are added to
  // the personal ones, so the desk gets twice `count`.
  await desk.service.addTasks({ email, count, teamId: await findTeamId(page, TEAM), lifeContext: "business" });
  await page.locator("#boot-splash").waitFor({ state: "detached" });

  const steps: [string, Work[]][] = [];
  for (const [name, exercise] of Object.entries(EXERCISES)) {
    // The scrolls look for the row with index 50, while 50 added tasks alone end at index 49.
    if (count === MANY || !isScrolling(name)) {
      steps.push(...(await measureSteps(page, (measure) => exercise(page, measure, rounds))));
    }
  }
  await end();
  return new Map(steps);
}

const untilPaint = (works: Work[] = []) => works.map((work) => work.untilPaint);
/**
 * Adds up the tasks of each round before taking the median, so rounds of 10 + 20 ms and 40 ms
 * count as 30 and 40.
 */
const allWork = (works: Work[]) => median(works.map(({ tasks }) => sum(tasks)));

it("works among 5,000 tasks", async () => {
  const few = await workAmong(FEW, 5);
  const many = await workAmong(MANY, 20);

  const steps: Record<string, Record<string, string | number>> = {};
  const scrolls: Record<string, Record<string, string | number>> = {};
  for (const [name, works] of many) {
    if (isScrolling(name)) {
      scrolls[name] = {
        "ms a turn of the wheel": +(allWork(works) / WHEEL_TURNS.length).toFixed(1),
        ...longTasks(works),
      };
    } else {
      const times = untilPaint(works);
      steps[name] = {
        "ms until paint": Math.round(median(times)),
        p95: Math.round(percentile(times, 0.95)),
        [`against ${FEW} tasks`]: ratio(median(times), median(untilPaint(few.get(name)))),
        "with aftermath": Math.round(allWork(works)),
        ...longTasks(works),
      };
    }
  }
  printTable("Main-thread work among 5,000 tasks", steps);
  printTable("Scrolling 5,000 tasks", scrolls);
});
