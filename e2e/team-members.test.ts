import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { isStreamUp, openDesk } from "./client";
import { button, showRoute } from "./controls";
import { findTeamId } from "./teams";

const memberRow = (page: Page, username: string) => page.locator("[data-member-id]", { hasText: `@${username}` });
const showTeam = async (page: Page, name: string, query: string) =>
  showRoute(page, `/home/teams/${await findTeamId(page, name)}${query}`);

async function choose(page: Page, select: string, option: string) {
  await page.getByRole("combobox", { name: select, exact: true }).click();
  await page.getByRole("option", { name: option, exact: true }).click();
}

async function hold(page: Page, name: string, until: string) {
  await page.getByRole("button", { name }).hover();
  await page.mouse.down();
  await page.getByText(until).waitFor();
  await page.mouse.up();
}

it("invites by address and by a code for each role, revokes one, and admits who asks", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await showTeam(page, "Front desk", "?tab=members&invite=1");
  const dialog = page.getByRole("dialog", { name: "Invite to Front desk" });
  await dialog.waitFor();
  await page.keyboard.type("ana@example.com, ben@example.com");
  await button(page, "Send invite").click();
  await page.getByText("2 invites sent").waitFor();
  await dialog.waitFor({ state: "detached" });
  await expect.poll(() => page.url()).not.toContain("invite=");
  const pending = page.getByRole("region", { name: "Pending invitations" });
  await pending.getByText("ana@example.com").waitFor();

  await button(page, "Invite people").click();
  const copy = async () => {
    await button(page, "Copy").click();
    return dialog.locator(".add-member__share b").innerText();
  };
  await choose(page, "Invite role", "Admin");
  const adminCode = await copy();
  await choose(page, "Invite role", "Guest");
  await choose(page, "Add channel", "#general");
  const guestCode = await copy();
  await button(page, "Cancel").click();
  expect(await pending.locator(".member-row", { hasText: adminCode }).innerText()).toContain("Admin");
  expect(await pending.locator(".member-row", { hasText: guestCode }).innerText()).toContain("Guest");

  await pending.getByText("ben@example.com").click({ button: "right" });
  await page.getByRole("menuitem", { name: "Revoke invite" }).click();
  await button(page, "Revoke").click();
  await pending.getByText("ben@example.com").waitFor({ state: "detached" });
  await page.reload();
  await pending.getByText(guestCode).waitFor();

  const before = await page.locator("[data-member-id]").count();
  await page.getByRole("group", { name: "Request from Jonas Weber" }).getByText("Approve").click();
  await expect.poll(() => page.locator("[data-member-id]").count()).toBe(before + 1);
});

it("filters the members, changes a role that reaches its holder, removes one and hands the team over", async () => {
  const desk = await openDesk();
  const [{ page }, { page: jonas }] = [await desk.startSignedIn(), await desk.startAs("jonas")];
  await showTeam(jonas, "Spring launch", "?tab=members");
  await expect.poll(() => isStreamUp(jonas)).toBe(true);
  await showTeam(page, "Spring launch", "?tab=members");
  await choose(page, "Filter by role", "Mechanic");
  await expect
    .poll(() => page.locator("[data-member-id] .member-roles").allTextContents())
    .toEqual(["ManagerMechanic"]);
  await choose(page, "Filter by role", "All roles");

  await memberRow(page, "jonas").getByRole("button").focus();
  await page.keyboard.press("Enter");
  await page.getByRole("menuitem", { name: "Change roles" }).press("Enter");
  await page.getByRole("radio", { name: "Admin" }).check();
  await button(page, "Save changes").click();
  await button(jonas, "Invite people").waitFor();

  await page.getByLabel("Filter members").fill("pri");
  await page.getByRole("link", { name: "Overview" }).click();
  await page.getByRole("link", { name: "Members" }).click();
  await expect.poll(() => page.locator("[data-member-id]").count()).toBe(1);
  await memberRow(page, "priya").click({ button: "right" });
  await page.getByRole("menuitem", { name: "Remove member" }).click();
  await hold(page, "Hold to remove member", "Member removed");
  await button(page, "Clear filters").click();

  await memberRow(page, "maja").click({ button: "right" });
  await page.getByRole("menuitem", { name: "Transfer ownership…" }).click();
  await page.getByRole("button", { name: "Jonas Weber" }).click();
  await button(page, "Continue").click();
  await hold(page, "Hold to transfer ownership", "Ownership transferred");
  await memberRow(jonas, "jonas").getByText("Owner").waitFor();
  await memberRow(page, "maja").getByText("Admin").waitFor();
  await memberRow(page, "maja").click({ button: "right" });
  await page.getByRole("menuitem", { name: "Leave team" }).click();
  await hold(page, "Hold to leave team", "You left the team");
  await page.waitForURL(/#\/home\/teams$/);
});

it("takes a role's grants away again, tells of refusals in place, and moves and deletes a channel", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await showTeam(page, "Spring launch", "?settings=roles");
  const editor = page.getByRole("dialog");
  const sending = (state: string) => page.getByLabel("Send messages access").getByRole("button", { name: state });
  async function reopen() {
    await editor.waitFor({ state: "detached" });
    await button(page, "Quiet").press("Enter");
  }
  await button(page, "Custom role").click();
  await page.getByLabel("Role name").fill("Mechanic");
  await sending("Deny").click();
  await button(page, "Create role").click();
  await editor.getByText("That role name is already used in this team.").waitFor();
  await page.getByLabel("Role name").fill("Quiet");
  await button(page, "Create role").click();
  await reopen();
  expect(await sending("Deny").getAttribute("aria-pressed")).toBe("true");
  await sending("Inherit").click();
  await button(page, "Save changes").click();
  await reopen();
  expect(await sending("Inherit").getAttribute("aria-pressed")).toBe("true");
  await button(page, "Cancel").click();

  await button(page, "More actions for Mechanic").click();
  await page.getByRole("menuitem", { name: "Delete role" }).click();
  await button(page, "Delete").click();
  await page.getByRole("alertdialog").getByText("That role is still assigned to members.").waitFor();
  await button(page, "Cancel").click();

  await showTeam(page, "Spring launch", "?settings=channels");
  const names = page.locator(".channel-table__name b");
  await names.first().waitFor();
  const [first = "", second, third, ...rest] = await names.allTextContents();
  await page
    .getByRole("button", { name: /^Reorder/ })
    .first()
    .focus();
  await page.keyboard.press("ArrowDown");
  await page.keyboard.press("ArrowDown");
  const teamId = await findTeamId(page, "Spring launch");
  async function storedOrder() {
    const { channels } = await page.evaluate((id) => window.teams.listChannels(id), teamId);
    return channels.sort((a, b) => a.position - b.position).map(({ name }) => name);
  }
  await expect.poll(storedOrder).toEqual([second, third, first, ...rest]);

  await button(page, "launch-plan").press("Enter");
  await button(page, "Delete").click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await page.getByText("Channel deleted").waitFor();
  expect(await names.allTextContents()).toEqual(await storedOrder());
  expect(await page.getByRole("link", { name: "launch-plan" }).count()).toBe(0);
});
