import type { Locator, Page } from "playwright-core";
import { button } from "./controls";

export const ruleRow = (page: Page, title: string): Locator => page.locator(".recurring-row", { hasText: title });

export const templateCard = (page: Page, title: string): Locator =>
  page.locator(".template-card", { has: page.locator("b").getByText(title, { exact: true }) });

export async function deleteTemplate(page: Page, title: string): Promise<void> {
  await button(templateCard(page, title).locator(".."), "More actions").click();
  await page.getByRole("menuitem", { name: "Delete template" }).click();
}

export async function showBusiness(page: Page): Promise<void> {
  await button(page, /^Workspace: /).click();
  await page.getByRole("menu").getByText("Business").first().click();
  await page.getByRole("button", { name: "Workspace: Business", expanded: false }).waitFor();
}
