import { expect, it } from "vitest";
import { openDesk, signIn } from "./client";
import { button, showRoute } from "./controls";
import { findTeamId } from "./teams";

const TEAM_PAGE = /#\/home\/teams\/[0-9a-f-]{36}/;

it("creates a team from the sidebar, accepts an invitation in the hub and leaves that team again", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await button(page, "Create team").click();
  await page.getByLabel("Name", { exact: true }).waitFor();
  await page.keyboard.type("Night rides");
  await page.keyboard.press("Enter");
  await page.waitForURL(TEAM_PAGE);
  await page.getByText("Team created").waitFor();

  await showRoute(page, "/home/teams");
  await button(page, "More actions for Night rides").waitFor();
  await page.getByRole("region", { name: "Invitations" }).getByRole("button", { name: "Accept" }).click();
  await page.getByText("Joined Quay runners").waitFor();
  await page.waitForURL(TEAM_PAGE);

  await page.goBack();
  await page.locator(".teams-directory").getByText("Quay runners").click({ button: "right" });
  await page.getByRole("menuitem", { name: "Leave team" }).click();
  await button(page, "Leave team").click();
  await page.getByText("You left the team").waitFor();
  expect(await page.getByRole("region", { name: "Invitations" }).count()).toBe(0);

  await button(page, "Discover").click();
  await button(page, "Quay runners").waitFor();
  await page.getByRole("listitem").filter({ hasText: "Old Harbour traders" }).getByText("Join").click();
  await page.locator(".ui-alert--info").waitFor();
  await page.getByLabel("Search public teams").fill("bike");
  await button(page, "Quay runners").waitFor({ state: "detached" });
  await button(page, "Join").click();
  await page.getByText("Joined team").waitFor();
  await page.waitForURL(TEAM_PAGE);
});

it("finds the last of 60 public teams", async () => {
  const desk = await openDesk();
  const record = {
    name: "Riders {n}",
    slug: "riders-{n}",
    lifeContext: "personal",
    privacy: "public",
    joinPolicy: "open",
  };
  await desk.service.addMany({ collection: "teams", email: "priya@harbourcycles.com", count: 60, record });
  const { page } = await desk.startSignedIn();
  await showRoute(page, "/home/teams/discover");
  await page.getByLabel("Search public teams").fill("Riders 60");
  await button(page, "Riders 60").waitFor();
});

it("lets a guest in by a typed code, with the granted channel and nothing else", async () => {
  const desk = await openDesk();
  const maja = (await desk.startSignedIn()).page;
  const teamId = await findTeamId(maja, "Front desk");
  const code = await maja.evaluate(async (id) => {
    const channelIds = (await window.teams.listChannels(id)).channels.map((channel) => channel.id);
    const guestGrants = { channelIds, taskIds: [], projectIds: [] };
    return (await window.teams.createInvitation(id, { role: "guest", guestGrants })).inviteCode ?? "";
  }, teamId);

  const { page } = await desk.startAs("aiko");
  await showRoute(page, "/home/teams");
  await button(page, "Invite code").click();
  await page.getByLabel("Invite code character 1 of 8").waitFor();
  await page.keyboard.type(code.toLowerCase());
  // When a code is typed over another, characters that stay the same must also move the focus to the next box.
  await page.getByLabel("Invite code character 1 of 8").focus();
  await page.keyboard.type(code);
  await page.keyboard.press("Enter");
  await page.getByText("Join as Guest").waitFor();
  await button(page, "Join team").click();
  await page.waitForURL(new RegExp(teamId));
  await page.getByRole("link", { name: "general" }).waitFor();
  expect(await page.getByRole("link", { name: "Members" }).count()).toBe(0);
});

it("keeps an invitation's link through the sign-in, and doesn't lead back to it afterwards", async () => {
  const desk = await openDesk();
  const sent = await desk.service.owned({ collection: "team-invitations", email: "priya@harbourcycles.com" });
  const { page } = await desk.start();
  await page.getByLabel("Email").first().waitFor();
  await desk.launch({ args: [`tarnivex://app/invite?code=${sent[0]?.inviteCode}`] }).ended;
  await page.getByRole("link", { name: "Sign in to accept" }).click();
  await signIn(page, desk.user);
  await button(page, "Accept invitation").click();
  await page.waitForURL(TEAM_PAGE);
  await page.reload();
  await page.locator("#main-content").waitFor();
  expect(page.url()).toMatch(TEAM_PAGE);
});
