import type { Page } from "playwright-core";
import { median, percentile, printTable } from "./figures";
import { type Measure, measureSteps } from "./main-thread";
import { aimAt, WHEEL_TURNS } from "./task-steps";

const ROUNDS = 10;
const LONG_TASK_MS = 50;
export const restMs = 150;

export async function repeat(step: (round: number) => Promise<void>) {
  for (let round = 0; round < ROUNDS; round += 1) {
    await step(round);
  }
}

export async function report(title: string, page: Page, run: (measure: Measure) => Promise<void>) {
  await page.locator("#boot-splash").waitFor({ state: "detached" });
  const rows = [...(await measureSteps(page, run))].map(([name, works]) => {
    const times = works.map(({ untilPaint }) => untilPaint);
    const tasks = works.flatMap((work) => work.tasks);
    const figures = {
      "ms until paint": name.startsWith("scroll") ? "" : Math.round(median(times)),
      p95: name.startsWith("scroll") ? "" : Math.round(percentile(times, 0.95)),
      "longest task": Math.round(Math.max(...tasks)),
      [`tasks over ${LONG_TASK_MS}`]: tasks.filter((ms) => ms > LONG_TASK_MS).length,
    };
    return [name, figures];
  });
  printTable(title, Object.fromEntries(rows));
}

/** Scrolls a list; `inSight` is the index of a row that is visible, to put the pointer on. */
export async function scroll(page: Page, measure: Measure, name: string, rows: string, inSight = 4) {
  await aimAt(page.locator(rows).nth(inSight));
  const act = async () => {
    for (const turn of WHEEL_TURNS) {
      await page.mouse.wheel(0, turn);
    }
  };
  await measure(name, { act, shows: '[data-index="50"]', restMs: 600 });
}
