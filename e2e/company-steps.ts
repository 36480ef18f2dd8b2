import type { Page } from "playwright-core";
import { showRoute } from "./controls";
import { findTeamId } from "./teams";

/** Opens a page of the company; `rest` is the address after the company's id, such as "/approvals". */
export async function showCompany(page: Page, rest = ""): Promise<void> {
  await showRoute(page, `/company/${await findTeamId(page, "Harbour Cycles")}${rest}`);
}

export async function pickOption(page: Page, select: string, option: string): Promise<void> {
  await page.getByRole("combobox", { name: select, exact: true }).click();
  await page.getByRole("option", { name: option }).click();
  await page.getByRole("listbox").waitFor({ state: "detached" });
}

/** Fills in a new approval request, but doesn't submit it. */
export async function fillRequest(page: Page, title: string, project: string, approvers: string[]): Promise<void> {
  await showCompany(page, "/approvals/new");
  await pickOption(page, "Subject", project);
  await page.getByRole("textbox", { name: "Title" }).fill(title);
  for (const name of approvers) {
    await pickOption(page, "Add approver", name);
  }
}

export async function chooseRequestAction(page: Page, name: string): Promise<void> {
  await page.getByRole("button", { name: "Request actions" }).click();
  await page.getByRole("menuitem", { name }).click();
}

/** Saves a template of the user's own, which can then be published to the company. */
export async function saveTemplate(page: Page, name: string): Promise<void> {
  await page.evaluate(async (title) => {
    const payload = { taskTitle: title, priority: "medium" };
    await window.templates.create({ kind: "task", title, lifeContext: "business", payload });
  }, name);
}

/** Generates a report and waits until it is shown. */
export async function generateReport(page: Page, kind: string, scope?: string): Promise<void> {
  await pickOption(page, "Report", kind);
  if (scope) {
    await pickOption(page, "Scope", scope);
  }
  await page.getByRole("button", { name: "Generate report" }).click();
  await page.getByRole("article", { name: kind }).waitFor();
}
