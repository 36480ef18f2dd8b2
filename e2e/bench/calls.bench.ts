import { it } from "vitest";
import { findCallId, readReceived, showStandup } from "../calls";
import { openDesk } from "../client";
import { showRoute } from "../controls";
import { findTeamId } from "../teams";
import { median, printTable } from "./figures";
import { measureSteps, printWorks } from "./main-thread";

const JOINS = 5;
const SPEAKER_CHANGES = 10;

it("joins a call, and sits in one of 25", async () => {
  const desk = await openDesk();
  const [{ page: maja }, { page }] = await Promise.all([desk.startAs("maja"), desk.startAs("priya")]);
  const [{ teamId }] = await Promise.all([showStandup(maja), showStandup(page)]);
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  await maja.getByRole("button", { name: "Start voice" }).click();
  await maja.getByRole("button", { name: "Mute", exact: true }).waitFor();

  const joins: number[] = [];
  for (let run = 0; run < JOINS; run += 1) {
    if (run > 0) {
      await button("Leave call").click();
    }
    await button("Join voice call").hover();
    const pressedAt = performance.now();
    await button("Join voice call").click();
    while ((await readReceived(page, "totalAudioEnergy")) === 0) {
      await page.waitForTimeout(20);
    }
    joins.push(performance.now() - pressedAt);
  }
  printTable('From "Join voice call" to the first sound', {
    "the first call, which loads the kit": { ms: Math.round(joins[0] ?? Number.NaN) },
    "later calls": { ms: Math.round(median(joins.slice(1))) },
  });

  const { ids: userIds } = await desk.service.addMembers({ teamId, count: 23 });
  const callId = await findCallId(page, teamId);
  await button("Mute").click();
  await maja.getByRole("button", { name: "Mute", exact: true }).click();
  await page.locator(".is-speaking").first().waitFor({ state: "detached" });
  let changesOutside = 0;
  const works = await measureSteps(page, async (measure) => {
    await measure("23 people come", {
      act: () => desk.service.addSilentSeats({ callId, userIds }),
      shows: ".call-tiles",
      restMs: 300,
    });
    const outside = await page.evaluateHandle(() => {
      const changes = { count: 0 };
      const isOutside = ({ target }: MutationRecord) =>
        !(target instanceof Element ? target : target.parentElement)?.closest(".call-stage, time, .ui-toasts");
      new MutationObserver((records) => {
        changes.count += records.filter(isOutside).length;
      }).observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true });
      return changes;
    });
    for (let change = 0; change < SPEAKER_CHANGES; change += 1) {
      await measure("the speaker changes", {
        act: () => maja.getByRole("button", { name: /^(Mute|Unmute)$/ }).click(),
        shows: ".call-tile.is-speaking",
      });
    }
    changesOutside = await outside.evaluate(({ count }) => count);
  });
  printWorks("In a call of 25", works);
  printTable("Outside of that call", { "while the speaker changes": { "changes of the page": changesOutside } });
});

it("follows the presence of 500", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const teamId = await findTeamId(page, "Spring launch");
  await desk.service.addMembers({ teamId, count: 495 });
  await showRoute(page, `/home/teams/${teamId}`);
  await page.getByText("3 online now").waitFor();
  // The client's own first presence heartbeat causes reads too; they must be over before the count begins.
  await page.waitForTimeout(5000);
  const countReads = async () =>
    (await desk.service.requests()).filter(({ path }) => path.endsWith("/presence")).length;
  const before = await countReads();
  const startedAt = performance.now();
  for (let sent = 1; sent <= 100; sent += 1) {
    await desk.service.sendEvent({ email: desk.user.email, event: { type: "team.presence.changed", teamId } });
    await page.waitForTimeout(Math.max(0, startedAt + sent * 100 - performance.now()));
  }
  const during = (await countReads()) - before;
  await page.waitForTimeout(4000);
  printTable("Presence in a team of 500", {
    "100 events in 10 s": { "reads meanwhile": during, "reads afterwards": (await countReads()) - before - during },
  });
});
