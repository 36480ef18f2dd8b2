import { expect } from "vitest";
import { NORA } from "../client";
import { taskPane, titlesIn } from "../task-steps";
import { PLAN } from "./actions";
import type { Workday } from "./workday";

/** Checks what must be true after every fault. */
export async function expectSteady(day: Workday): Promise<void> {
  // This has to come first, because the user's next write would also load what the client has missed.
  await expectCaughtUp(day);
  await expectNothingLost(day);
  await expectNoDeadEnd(day);
  await expectScreenAgrees(day);
  await expectNothingTwice(day);
  await expectAccountsApart(day);
  day.ledger.turnPage();
}

async function expectCaughtUp(day: Workday): Promise<void> {
  // The event stream waits longer between attempts the longer a fault has lasted.
  const timeout = 45_000;
  const title = (await day.stored()).tasks.find(({ title }) => title.startsWith("Elsewhere"))?.title;
  await expect.poll(() => titlesIn(day.page), { message: "what changed elsewhere is shown", timeout }).toContain(title);
  // Asks the service how many streams are open, because the client can't tell a silent stream from a working one.
  const event = { type: "notification-prefs.updated" } as const;
  const countStreams = async () => (await day.service.sendEvent({ email: day.desk.user.email, event })).count;
  await expect.poll(countStreams, { message: "one event stream is open", timeout }).toBe(1);
  const warnings = day.page.locator(".ui-banner--warning");
  await expect.poll(() => warnings.allTextContents(), { message: "no warning stays", timeout }).toEqual([]);
}

/**
 * Checks that all work is stored. If the user was told of a failure, they may have to repeat it first with what the
 * screen has kept, even where only the answer was lost.
 */
async function expectNothingLost(day: Workday): Promise<void> {
  for (const { action, words, name } of day.ledger.recent) {
    await action.show(day);
    let isTakenUp = false;
    const countStored = async () => {
      if (day.ledger.told.length > 0 && !isTakenUp) {
        isTakenUp = (await action.takeUpAgain?.(day.page, words)) ?? true;
      }
      return action.countIn(await day.stored(), words);
    };
    await expect.poll(countStored, { message: `${name} is not lost` }).toBeGreaterThan(0);
    if (action.countOn) {
      await expect.poll(() => action.countOn?.(day.page, words), { message: `${name} is shown once` }).toBe(1);
    }
  }
  await day.showPlan();
}

async function expectNoDeadEnd(day: Workday): Promise<void> {
  const { action, words } = await day.makeChore();
  await expect
    .poll(async () => action.countIn(await day.stored(), words), { message: "the next task is saved" })
    .toBe(1);
}

async function expectScreenAgrees(day: Workday): Promise<void> {
  const pane = taskPane(day.page);
  const { tasks } = await day.stored();
  const plan = tasks.find(({ title }) => title === PLAN);
  const readScreen = async () => ({
    open: (await titlesIn(day.page)).sort(),
    description: (await pane.getByLabel("Task description").inputValue()).trim(),
    comments: await pane.locator(".comment p").allTextContents(),
    failures: await day.page.locator(".ui-sync__alert, .ui-empty--error").count(),
  });
  await expect.poll(readScreen, { message: "the screen agrees with the service" }).toEqual({
    open: tasks.flatMap(({ title, status }) => (status === "done" ? [] : [title])).sort(),
    description: plan?.description ?? "",
    comments: plan?.comments.map(({ text }) => text),
    failures: 0,
  });
}

async function expectNothingTwice(day: Workday): Promise<void> {
  const stored = await day.stored();
  const notOnce = day.ledger.deeds.filter(({ action, words }) => action.countIn(stored, words) !== 1);
  expect(
    notOnce.map(({ name }) => name),
    "everything is there once",
  ).toEqual([]);
}

async function expectAccountsApart(day: Workday): Promise<void> {
  expect(day.ledger.strays, "no account is shown another's data").toEqual([]);
  expect(await day.stored(NORA.email), "nothing is written to the other account").toEqual(day.norasOwn);
}
