import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { openDesk, waitForOpened } from "./client";
import { currentRoute, showRoute } from "./controls";
import { agreeInBrowser, chooseInMenu, press, showTeamIntegration } from "./integration-steps";

const row = (page: Page, text: string) => page.locator(".service-row", { hasText: text });
const overviewRow = (page: Page, name: string) => page.getByRole("link", { name, exact: true });
const confirm = (page: Page, name: string) => page.getByRole("alertdialog").getByRole("button", { name }).click();
const BROKEN = { status: 500, code: "INTERNAL_ERROR" } as const;

it("connects a person's Figma after a cancelled try, saves a source, and chooses calendars", async () => {
  const desk = await openDesk();
  const client = await desk.startAs("priya");
  const { page } = client;
  await showRoute(page, "/home/settings?panel=integrations");
  await press(page, "Connect Figma");
  await press(page, "Connect");
  await waitForOpened(client);
  await press(page, "Cancel");
  await page.getByRole("button", { name: "Connect", exact: true }).waitFor();
  expect(await page.getByRole("alert").count()).toBe(0);

  const { page: maja, reports } = await desk.startSignedIn();
  await showRoute(maja, "/home/settings?panel=integrations&integration=figma");
  await chooseInMenu(maja, "Figma account actions", "Disconnect");
  await confirm(maja, "Disconnect");
  await agreeInBrowser(desk, { reports }, () => press(maja, "Connect"));
  await maja.getByText("Connected maja@harbourcycles.com").waitFor();
  const link = maja.getByLabel("Figma team or project link");
  await link.fill("figma.com/files/project/4711/Posters");
  await link.press("Enter");
  await row(maja, "Shared project").waitFor();
  await expect.poll(() => link.inputValue()).toBe("");
  await link.fill("https://www.figma.com/files/project/4711");
  await maja.getByText("This Figma team or project is already saved.").waitFor();
  await maja.keyboard.press("Escape");
  await expect.poll(() => currentRoute(maja)).toBe("/home/settings?panel=integrations");

  await press(maja, "Manage Calendars");
  await press(maja, "Choose calendars for maja@harbourcycles.com");
  const first = maja.getByRole("switch").first();
  await desk.service.interfere({
    request: "PUT /integrations/calendar-connections/:connectionId/calendars/selection",
    failure: BROKEN,
  });
  await first.press("Space");
  await maja.getByText("Could not update calendar selection").waitFor();
  await expect.poll(() => first.isChecked()).toBe(true);
  await maja.keyboard.press("Space");
  await row(maja, "maja@harbourcycles.com").getByText("1 calendar selected").waitFor();

  await showRoute(maja, "/home/settings?panel=connected-apps");
  await row(maja, "Needs attention").getByRole("button", { name: "Actions for Zapier" }).click();
  await maja.getByRole("menuitem", { name: "Disconnect" }).click();
  await confirm(maja, "Disconnect");
  await maja.getByText("Zapier disconnected").waitFor();
  await expect.poll(() => row(maja, "Zapier").count()).toBe(1);
});

it("adds, tests and pauses a Slack channel, and keeps Discord's webhooks in order and out of the log", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await showTeamIntegration(page, "Spring launch", "slack");
  await press(page, "Add Slack channel");
  await page.getByRole("combobox", { name: "Slack channel" }).click();
  await page.getByRole("option", { name: /#workshop/ }).click();
  expect(await page.getByRole("checkbox", { checked: true }).count()).toBe(3);
  await press(page, "Add channel");
  await page.getByText("Slack channel added").waitFor();
  const menu = "Slack channel actions for workshop";
  await chooseInMenu(page, menu, "Send test");
  await row(page, "#workshop").getByText("run /invite @Tarnivex").waitFor();
  expect(await page.getByText("run /invite @Tarnivex").count()).toBe(1);
  await chooseInMenu(page, menu, "Pause");
  await row(page, "#workshop").getByText("Paused").waitFor();
  // The button gets the focus back once it is enabled, a moment after the answer.
  await page.locator(`[aria-label="${menu}"]:focus:enabled`).waitFor();
  await page.keyboard.press("Enter");
  await page.getByRole("menuitem", { name: "Resume" }).click();
  await chooseInMenu(page, menu, "Remove");
  await confirm(page, "Remove");
  await page.locator(".service-add:focus").waitFor();

  await showTeamIntegration(page, "Spring launch", "discord");
  const field = page.getByLabel("Webhook URL");
  const closed = () => field.waitFor({ state: "detached" });
  const send = (number: number) =>
    field.fill(`https://discord.com/api/webhooks/${number}/hush-hush`).then(() => field.press("Enter"));
  await press(page, "Add Discord channel");
  await field.fill("hello");
  await page.getByText("A Discord webhook URL starts with").waitFor();
  expect(await page.getByRole("button", { name: "Add channel" }).isDisabled()).toBe(true);
  await send(1).then(closed);
  await press(page, "Add Discord channel");
  await send(1);
  await page.locator(".ui-field__error", { hasText: "This webhook is already connected." }).waitFor();
  await send(2).then(closed);
  await press(page, "Add Discord channel");
  await send(3).then(closed);
  expect(await page.getByRole("button", { name: "Add Discord channel" }).isDisabled()).toBe(true);
  await press(page, "Replace webhook for Test riders");
  await send(4).then(closed);
  await row(page, "Test riders").getByText("Active").waitFor();
  const logs = readdirSync(desk.folder, { recursive: true, encoding: "utf8" })
    .filter((path) => path.endsWith("tarnivex.log"))
    .map((path) => readFileSync(join(desk.folder, path), "utf8"));
  expect(logs).not.toEqual([]);
  expect(logs.join()).not.toContain("hush-hush");
});

it("mends a team's cloud account, shares the accounts, and disconnects GitHub and Zapier", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn();
  const { page } = client;
  await showTeamIntegration(page, "Spring launch");
  await overviewRow(page, "Cloud files 2 accounts · My own accounts Reconnect needed").click();
  await agreeInBrowser(desk, client, () => press(page, "Reconnect maja@harbourcycles.com"));
  await expect.poll(() => page.locator(".service-row p").allTextContents()).toEqual(["Google Drive", "OneDrive"]);
  await press(page, "Back to integrations");
  await overviewRow(page, "Cloud files 2 accounts · My own accounts").click();
  await press(page, "Shared team accounts");
  await page.getByText("Owners and admins connect accounts for the team").waitFor();
  await press(page, "Back to integrations");

  await overviewRow(page, "GitHub harbour-cycles · All repositories").click();
  await desk.service.interfere({ request: "DELETE /teams/:teamId/integrations/github/disconnect", failure: BROKEN });
  await chooseInMenu(page, "GitHub account actions", "Disconnect");
  await confirm(page, "Disconnect");
  await page.getByRole("alertdialog").getByText("Could not disconnect GitHub").waitFor();
  await confirm(page, "Disconnect");
  await press(page, "Back to integrations");
  await overviewRow(page, "GitHub Not connected").waitFor();

  await overviewRow(page, "Zapier 1 connected app · 2 Zaps Zap failing").click();
  await chooseInMenu(page, "Actions for Zapier connected by maja", "Disconnect");
  await confirm(page, "Disconnect");
  await row(page, "Start Zaps from team events").waitFor();

  const { page: member } = await desk.startAs("priya");
  await desk.service.interfere({ request: "GET /teams/:teamId/integrations/slack", failure: BROKEN, times: 9 });
  await showTeamIntegration(member, "Spring launch");
  await overviewRow(member, "Slack Status unavailable").waitFor();
  await overviewRow(member, "Cloud files Not connected").click();
  await member.getByText("Only team owners and admins can connect shared accounts.").waitFor();
  await showTeamIntegration(member, "Spring launch", "discord");
  await row(member, "Test riders").getByText("Webhook invalid").waitFor();
  expect(await member.locator(".service-stack").getByRole("button").count()).toBe(0);
});
