import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { isStreamUp, openDesk } from "./client";
import { button, currentRoute, showRoute } from "./controls";
import { findTeamId } from "./teams";

async function showTeam(page: Page, name: string, query = ""): Promise<string> {
  const teamId = await findTeamId(page, name);
  await showRoute(page, `/home/teams/${teamId}${query}`);
  return teamId;
}

it("lets a new admin edit General at once, and keeps what they type while somebody leaves", async () => {
  const desk = await openDesk();
  const [{ page: owner }, { page }] = [await desk.startSignedIn(), await desk.startAs("jonas")];
  const teamId = await showTeam(page, "Spring launch", "?settings=general");
  await page.getByText("Only owners and admins can change these settings.").waitFor();
  await expect.poll(() => isStreamUp(page)).toBe(true);
  const { members } = await owner.evaluate((id) => window.teams.listMembers(id), teamId);
  const idOf = (username: string) => members.find(({ user }) => user?.username === username)?.userId ?? "";
  await owner.evaluate(([id, userId]) => window.teams.updateMember(id, userId, { role: "admin" }), [
    teamId,
    idOf("jonas"),
  ] as const);

  const description = page.getByRole("textbox", { name: "Description" });
  await description.fill("Six docks");
  await owner.evaluate(([id, userId]) => window.teams.removeMember(id, userId), [teamId, idOf("priya")] as const);
  await page.getByText(`${members.length - 1} members,`).waitFor();
  expect(await description.inputValue()).toBe("Six docks");

  await page.getByRole("textbox", { name: "Team name" }).fill("  ");
  await page.getByText("Give the team a name.").waitFor();
  expect(await button(page, "Save changes").isDisabled()).toBe(true);
  await page.getByRole("textbox", { name: "Team name" }).fill("Spring launch");
  await button(page, "Save changes").click();
  await page.getByText(`Six docks. ${members.length - 1} members,`).waitFor();
  await page.getByRole("region", { name: "Unsaved changes" }).waitFor({ state: "detached" });
});

it("deletes a main team after two questions, tells of a failure, and sends its other members to the hub", async () => {
  const desk = await openDesk();
  const [{ page }, { page: member }] = [await desk.startSignedIn(), await desk.startAs("priya")];
  const teamId = await showTeam(member, "Front desk");
  await member.getByText("Up next").waitFor();
  await expect.poll(() => isStreamUp(member)).toBe(true);

  async function deleteTeam() {
    await showTeam(page, "Front desk", "?settings=leave");
    await button(page, "Delete team").click();
    await button(page, "Continue").click();
    await page.getByRole("button", { name: "Hold to delete permanently" }).hover();
    await page.mouse.down();
    await expect.poll(() => currentRoute(page)).toBe("/home/teams");
    await page.mouse.up();
  }
  await desk.service.interfere({
    request: `DELETE /teams/${teamId}`,
    failure: { status: 403, code: "INSUFFICIENT_ROLE" },
  });
  await deleteTeam();
  await page.locator(".ui-toast--error").waitFor();
  await deleteTeam();
  await page.getByText("Team deleted").waitFor();
  await expect.poll(() => currentRoute(member)).toBe("/home/teams");
});

it("keeps the tasks' view behind the overview, where their keys do nothing", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const teamId = await showTeam(page, "Spring launch");
  const upNext = page.locator(".up-next");
  await upNext.first().waitFor();
  const titles = await upNext.allTextContents();
  expect(titles.length).toBeLessThanOrEqual(5);

  await upNext.first().click();
  await page.locator(".detail-pane").waitFor();
  await button(page, "List").click();
  await page.locator(".tm-row[data-task-id]").first().waitFor();
  await page.getByRole("link", { name: "Overview" }).click();
  await page.getByRole("heading", { name: "Spring launch · Overview" }).waitFor();
  await page.keyboard.press("Backspace");
  expect([await currentRoute(page), await upNext.allTextContents()]).toEqual([`/home/teams/${teamId}`, titles]);
  expect(await page.getByRole("alertdialog").count()).toBe(0);

  await button(page, "View all work").click();
  await page.locator(".tm-row[data-task-id]").first().waitFor();
});

it("shows a public team to an outsider, and turns into the member's page on joining", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const teams = await page.evaluate(async () => {
    const contexts = ["personal", "business"] as const;
    const found = await Promise.all(contexts.map((lifeContext) => window.teams.discover({ lifeContext })));
    return found.flatMap(({ teams }) => teams);
  });
  await showRoute(page, `/home/teams/${teams.find(({ name }) => name === "City bike forum")?.id}`);
  await page.getByText("Public team · 1 member").waitFor();
  await button(page, "Join team").click();
  await page.getByText(/2 members, \d online now/).waitFor();

  await page.getByRole("link", { name: "Settings", exact: true }).first().click();
  await button(page, "Leave team").click();
  await page.locator(".set-row").getByRole("button", { name: "Leave team" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Leave team" }).click();
  await page.getByText("You left the team").waitFor();
  await expect.poll(() => currentRoute(page)).toBe("/home/teams");
});
