import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { failures } from "../local-service/controls";
import { openDesk } from "./client";
import { saveTemplate, showCompany } from "./company-steps";
import { chooseInMenu, press } from "./integration-steps";
import { findTeamId } from "./teams";

const inMain = (page: Page, name: string) => page.getByRole("main").getByRole("button", { name, exact: true });

it("makes a member an admin, who then renames and deletes departments, and removes another from all teams", async () => {
  const desk = await openDesk();
  const [{ page }, tomas] = await Promise.all([desk.startAs("maja"), desk.startAs("tomas")]);
  await showCompany(tomas.page);
  await tomas.page.getByText("Open work").waitFor();
  await showCompany(page, "/admin");
  const steps = await page.evaluate(() => history.length);
  await inMain(page, "Members").click();
  await chooseInMenu(page, "Actions for Jonas Weber", "Make admin");
  await page.getByRole("listitem").filter({ hasText: "Jonas Weber" }).getByText("Admin").waitFor();
  expect(await page.evaluate(() => history.length)).toBe(steps);
  expect(await inMain(page, "Actions for Maja Lindqvist").count()).toBe(0);

  await desk.service.interfere({ request: "DELETE /teams/:teamId/members/:userId", failure: failures.unavailable });
  await chooseInMenu(page, "Actions for Tomás Rivera", "Remove member");
  await press(page, "Remove member");
  await page.locator(".ui-dialog").getByRole("alert").waitFor();
  await press(page, "Remove member");
  await page.getByText("Member removed").waitFor();
  await tomas.page.getByText("No company workspace").waitFor();
  const operations = await findTeamId(page, "Operations");
  const { members } = await page.evaluate((id) => window.teams.listMembers(id), operations);
  expect(members.map(({ user }) => user?.username)).toEqual(["maja", "jonas"]);
  await tomas.end();

  const { page: jonas } = await desk.startAs("jonas");
  await showCompany(jonas, "/departments");
  async function act(department: string, action: string) {
    await inMain(jonas, department).hover({ force: true });
    await inMain(jonas, `More actions for ${department}`).click();
    await jonas.getByRole("menuitem", { name: action }).click();
  }
  await jonas.getByRole("link", { name: "Company settings" }).waitFor();
  await act("Marketing", "Rename");
  await jonas.getByRole("textbox", { name: "Name" }).fill("Brand");
  await press(jonas, "Save changes");
  await inMain(jonas, "Brand").waitFor();
  await act("Operations", "Delete department");
  await press(jonas, "Delete department");
  await jonas.getByText("Department deleted").waitFor();
  await showCompany(jonas, "/admin/teams");
  const teams = jonas.getByRole("list", { name: "Teams and Departments" }).locator(".library-row__title");
  await expect.poll(() => teams.allInnerTexts()).toEqual(["Brand", "Fleet", "Night shift", "Docks"]);
});

it("renames the company and publishes a template of one's own", async () => {
  const { page } = await (await openDesk()).startAs("maja");
  await saveTemplate(page, "Weekly stocktake");
  await showCompany(page, "/templates");
  await press(page, "Publish template");
  await page.getByRole("option", { name: "Weekly stocktake" }).click();
  expect(await page.getByRole("option", { name: "Open a new dock" }).count()).toBe(0);
  await press(page, "Publish");
  await page.getByText("Weekly stocktake is now a company standard").waitFor();
  const standards = page.getByRole("region", { name: "Standard" }).locator(".rd-row__title");
  expect(await standards.first().innerText()).toBe("Weekly stocktake");

  await showCompany(page, "/admin");
  await press(page, "Rename");
  await page.getByRole("textbox", { name: "Name" }).fill("Harbour Bikes");
  await page.keyboard.press("Enter");
  await page.getByRole("region", { name: "Overview" }).getByText("Harbour Bikes").waitFor();
});
