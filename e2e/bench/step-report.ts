/*
 * Holds the steps that a bench repeats, scrolls and prints. `report` waits until the splash is
 * gone, passes `run` a `measure` function and prints what was measured; `repeat` and `scroll` are
 * meant for use inside that `run`.
 */
import type { Page } from "playwright-core";
import { type Measure, measureSteps, printWorks } from "./main-thread";
import { aimAt, WHEEL_TURNS } from "./task-steps";

const ROUNDS = 10;
export const restMs = 150;

export async function repeat(step: (round: number) => Promise<void>) {
  for (let round = 0; round < ROUNDS; round += 1) {
    await step(round);
  }
}

export async function report(title: string, page: Page, run: (measure: Measure) => Promise<void>) {
  await page.locator("#boot-splash").waitFor({ state: "detached" });
  printWorks(title, await measureSteps(page, run));
}

/** Scrolls a list; `inSight` is the index of a row that is visible, to put the pointer on. */
export async function scroll(page: Page, measure: Measure, name: string, rows: string, inSight = 4) {
  // The returned click is left unused: the wheel turns what is under the pointer.
  await aimAt(page.locator(rows).nth(inSight));
  const act = async () => {
    for (const turn of WHEEL_TURNS) {
      await page.mouse.wheel(0, turn);
    }
  };
  await measure(name, { act, shows: '[data-index="50"]', restMs: 600 });
}
