/*
 * Compares the page's work in a channel after adding 50 messages with the work after adding
 * 20,000. Each run opens its own desk, fills the channel, opens it at an older message and then
 * measures the same steps: opening, typing and receiving. Only the large run also scrolls, loads
 * older pages and counts the reads that a burst of messages causes. The order of the steps
 * matters, since each starts from the page and the focus that the one before left. The figures are
 * printed, with no limit checked.
 */
import { randomUUID } from "node:crypto";
import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import {
  type ChannelPlace,
  composerOf,
  findChannel,
  LIST_MESSAGES,
  messageWith,
  postMany,
  scrollerOf,
  showChannel,
} from "../channels";
import { type Desk, openDesk } from "../client";
import { showRoute } from "../controls";
import { median, percentile, printTable, ratio } from "./figures";
import { longTasks, type Measure, measureSteps, type Work } from "./main-thread";
import { aimAt, WHEEL_TURNS } from "./task-steps";

const MANY = 20_000;
const LOADED = 3000;
const FEW = 50;
const ROUNDS = 20;
const ARRIVALS = 6;
/** Each new message causes two reads of the channel, and the client waits five seconds after each. */
const ARRIVAL_PAUSE_MS = 10_500;
const CHANNEL = "workshop-floor";
const CODE = "```\nconst price = (hours) => Math.min(hours * {n}, 12);\nconsole.log(`Total: ` + price(4));\n```";

/** Fills the channel with messages, every tenth of the newest with code, an image or reactions. Returns their ids. */
async function fill(desk: Desk, page: Page, channel: ChannelPlace, count: number): Promise<string[]> {
  const ids = await postMany(desk, page, channel, count, {
    text: "Note {n}: the **left** stand is free again, @maja.",
  });
  const general = await findChannel(page, "general");
  const { messages } = await page.evaluate(
    (place) => window.teams.listChannelMessages(place.teamId, place.channelId, {}),
    general,
  );
  // The general channel must list a message with a PNG, because its attachment is reused for the
  // messages below.
  const image = messages.flatMap(({ attachments }) => attachments).find(({ mimeType }) => mimeType === "image/png");
  const reaction = { userId: randomUUID(), createdAt: new Date().toISOString() };
  // Of 20,000 messages this takes every tenth of the newest 5,000, 500 in all, so some lie beyond
  // the newest 3,000. Of 50 messages it takes five, at 3, 13, 23, 33 and 43.
  const tenths = ids.slice(-LOADED - 2000).filter((_, index) => index % 10 === 3);
  for (const [index, id] of tenths.entries()) {
    const kinds = [
      { text: CODE.replace("{n}", String(index)) },
      { attachments: [image] },
      { reactions: ["🎉", "👍"].map((emoji) => ({ emoji, ...reaction })) },
    ];
    await desk.service.change({ collection: "channel-messages", id, changes: kinds[index % kinds.length] ?? {} });
  }
  return ids;
}

async function openAndType(page: Page, measure: Measure) {
  const link = (name: string) => page.locator("nav").getByRole("link", { name });
  for (let round = 0; round < ROUNDS; round += 1) {
    await link("launch-plan").click();
    // Waiting for a text of the other channel makes sure that the measured switch really starts
    // from there.
    await messageWith(page, "Rotterdam").waitFor();
    await measure("open the channel", { act: await aimAt(link(CHANNEL)), shows: ".msg__text", restMs: 100 });
  }
  await composerOf(page).focus();
  for (let round = 0; round < ROUNDS; round += 1) {
    await measure("a key in the composer", { act: () => page.keyboard.press("a"), shows: ".composer textarea" });
  }
  await composerOf(page).clear();
  // The blinking caret would be measured with the next step.
  await composerOf(page).blur();
}

async function workAmong(count: number) {
  const desk = await openDesk();
  const { page, end } = await desk.startSignedIn();
  page.setDefaultTimeout(120_000);
  const channel = await findChannel(page, CHANNEL);
  const ids = await fill(desk, page, channel, count);
  await showChannel(page, CHANNEL);
  // With 20,000 messages this is the id at index 17,000, with 50 the first one, since counting
  // back further than the list would give undefined.
  await showRoute(page, `${channel.route}&message=${ids.at(-Math.min(LOADED, count))}`);
  await page.locator(".msg--focused").waitFor();

  const works = await measureSteps(page, async (measure) => {
    await openAndType(page, measure);
    for (let round = 0; round < ARRIVALS; round += 1) {
      await page.waitForTimeout(ARRIVAL_PAUSE_MS);
      const act = () => postMany(desk, page, channel, 1, { text: `Arrival ${round}` });
      await measure("an arriving message", { act, shows: ".timeline__row:last-child .msg__text" });
    }
    if (count === MANY) {
      await scrollAndPage(desk, page, measure);
    }
  });
  const reads = count === MANY ? await countReadsOfBurst(desk, page, channel) : 0;
  await end();
  return { works, reads };
}

async function scrollAndPage({ service }: Desk, page: Page, measure: Measure) {
  // Waits for the second read of the last new message, which would otherwise be held back in place of an older page.
  await page.waitForTimeout(ARRIVAL_PAUSE_MS);
  // Wheel events go to what lies under the pointer, so it has to be over the messages first.
  await aimAt(scrollerOf(page));
  async function turnWheel() {
    for (const turn of WHEEL_TURNS) {
      await page.mouse.wheel(0, -turn);
    }
  }
  await measure("scroll", { act: turnWheel, shows: ".msg__text", restMs: 600 });
  for (let round = 0; round < ROUNDS; round += 1) {
    // The answer is held until the scroll to the top has asked for it, and the measured step
    // begins with its release. The time the service takes thus stays out of the figure.
    await service.interfere({ request: LIST_MESSAGES, afterActing: true, held: true });
    await scrollerOf(page).evaluate((scroller) => scroller.scrollTo({ top: 0 }));
    await expect.poll(async () => (await service.countHeld()).count).toBe(1);
    await measure("an older page", { act: () => service.release(), shows: ".timeline__loader", restMs: 100 });
  }
}

async function countReadsOfBurst(desk: Desk, page: Page, channel: ChannelPlace): Promise<number> {
  const countReads = async () =>
    (await desk.service.requests()).filter(({ method, path }) => method === "GET" && path.endsWith("/messages")).length;
  const [before, startedAt] = [await countReads(), Date.now()];
  for (let count = 1; count <= 50; count += 1) {
    await postMany(desk, page, channel, 1, { text: `Burst ${count}` });
    // Deadlines count from the start, not from the previous message: the tenth is due at 2,000 ms.
    // A slow post shortens the pauses after it, down to none, so the burst still aims at ten
    // seconds.
    await page.waitForTimeout(Math.max(0, startedAt + count * 200 - Date.now()));
  }
  await page.waitForTimeout(6000);
  return (await countReads()) - before;
}

const untilPaint = (works: Work[] = []) => works.map((work) => work.untilPaint);

it("works among 20,000 messages", async () => {
  // The runs follow each other, because side by side they would compete for the processor and
  // distort the times.
  const few = await workAmong(FEW);
  const many = await workAmong(MANY);
  const rows = [...many.works].map(([name, works]) => {
    const times = untilPaint(works);
    const base = few.works.get(name);
    const figures = {
      "ms until paint": name === "scroll" ? "" : Math.round(median(times)),
      p95: name === "scroll" ? "" : Math.round(percentile(times, 0.95)),
      [`against ${FEW} messages`]: base ? ratio(median(times), median(untilPaint(base))) : "",
      ...longTasks(works),
    };
    return [name, figures] as const;
  });
  printTable("Main-thread work among 20,000 messages, 3,000 loaded", Object.fromEntries(rows));
  printTable("A busy channel", { "50 messages in 10 s": { reads: many.reads } });
}, 900_000);
