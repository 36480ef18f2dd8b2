/*
 * Fills one team with members, tasks and channels among many other teams, checks how often the
 * service is asked when the team is opened, and then times the work on its members. The team has
 * to be complete before the reload, and the requests are counted before the measured steps add
 * more.
 */
import { expect, it } from "vitest";
import { openDesk } from "../client";
import { showRoute } from "../controls";
import { findTeamId } from "../teams";
import { repeat, report, restMs, scroll } from "./step-report";
import { aimAt, TEAM } from "./task-steps";

const POLL_MS = 8000;
const TAB_TITLE = ".page-head:has(> .actions) > h1";

it("works in a team of 2,000 members, 200 channels and 5,000 tasks, among 300 teams", async () => {
  const desk = await openDesk();
  const { email } = desk.user;
  const { page } = await desk.startSignedIn();
  const teamId = await findTeamId(page, TEAM);
  await desk.service.addMembers({ teamId, count: 2000 });
  await desk.service.addTasks({ email, teamId, count: 5000, lifeContext: "business" });
  await page.evaluate(async (id) => {
    for (let index = 1; index <= 300; index += 1) {
      await window.teams.create({ name: `Team ${index}`, lifeContext: "business" });
      // The first 200 passes also make a channel in the large team; the last 100 make just another
      // team.
      if (index <= 200) {
        await window.teams.createChannel(id, { name: `channel-${index}` });
      }
    }
  }, teamId);
  await showRoute(page, "/home/teams");
  await page.reload();
  await page.getByText("Team 300").first().waitFor();

  // Marks the end of the earlier requests, so that `slice(before)` leaves those made by opening
  // the team.
  const before = (await desk.service.requests()).length;
  await showRoute(page, `/home/teams/${teamId}`);
  await page.locator(".up-next").first().waitFor();
  // Without `exact`, the name would also match "channel-10" and "channel-100".
  await page.getByRole("link", { name: "channel-1", exact: true }).waitFor();
  const asked = (await desk.service.requests()).slice(before).map(({ path }) => path);
  const sections = ["", "/members", "/channels", "/roles"];
  // The paths are compared by their ending, so the team's own address isn't counted for its
  // sections. A section that is read twice, or not at all, fails the test.
  expect(sections.map((section) => asked.filter((path) => path.endsWith(teamId + section)).length)).toEqual([
    1, 1, 1, 1,
  ]);

  await report("A team of 2,000 members", page, async (measure) => {
    const show = async (name: string, link: string, shows: string) =>
      measure(name, { act: await aimAt(page.getByRole("link", { name: link })), shows, restMs });
    await show("open the members", "Members", "[data-member-id]");
    await repeat(async () => {
      await show("back to the overview", "Overview", TAB_TITLE);
      await show("back to the members", "Members", TAB_TITLE);
    });
    await page.getByLabel("Filter members").focus();
    await repeat((round) =>
      measure("a key in the filter", {
        // Odd rounds take back the letter of the round before, so ten rounds leave the filter
        // empty and the scroll that follows has the whole list.
        act: () => page.keyboard.press(round % 2 ? "Backspace" : "r"),
        shows: ".member-rows > ul",
        restMs,
      }),
    );
    await scroll(page, measure, "scroll the members", "[data-member-id]");
    await measure("a key, then two polls", {
      async act() {
        await page.keyboard.press("r");
        // Waits 16 seconds within the act, so that the work done in this time belongs to the step.
        await page.waitForTimeout(2 * POLL_MS);
      },
      shows: ".member-rows > ul",
    });
  });
});
