import type { AutomationAction } from "@shared/company/automations/actions";
import type { Page } from "playwright-core";
import type { Desk } from "./client";
import { showRoute } from "./controls";
import { findTeamId } from "./teams";

/** Opens the company's automations; `rest` is appended to the address. Returns the company's id. */
export async function showAutomations(page: Page, rest = ""): Promise<string> {
  const company = await findTeamId(page, "Harbour Cycles");
  await showRoute(page, `/company/${company}/automations${rest}`);
  return company;
}

export const menuRow = (page: Page, name: string | RegExp) =>
  page.locator(`.ui-menu:not([inert]) [role^="menuitem"]`).filter({ hasText: name }).first();

export async function pick(page: Page, buttonName: string | RegExp, row: string | RegExp): Promise<void> {
  await page.getByRole("button", { name: buttonName }).last().click();
  await menuRow(page, row).click();
}

/** Opens a row of a list by keyboard, because its button can't be clicked with the pointer. */
export const openRow = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).press("Enter");

/** The record of an automation that runs on new tasks, as the service stores it. */
export async function ruleRecord(
  { service, user: { email } }: Desk,
  rootTeamId: string,
  name: string,
  actions: AutomationAction[],
) {
  const [seeded] = await service.owned({ collection: "automation-rules", email });
  const trigger = { kind: "task.created", config: {} };
  const record = { name, rootTeamId, createdByUserId: seeded?.createdByUserId, enabled: true, trigger, actions };
  return { collection: "automation-rules", email, teamId: rootTeamId, record };
}
