import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { openDesk, waitForOpened } from "./client";
import { showRoute } from "./controls";
import { agreeInBrowser, chooseInMenu, press, showTeamIntegration } from "./integration-steps";

const BROKEN = { status: 500, code: "INTERNAL_ERROR" } as const;

async function choose(page: Page, select: string, option: string): Promise<void> {
  await page.getByRole("combobox", { name: select }).click();
  await page.getByRole("option", { name: option, exact: true }).click();
}

/** Presses the button in the dialog, because the row that opened it has the same name. */
const addSource = (page: Page, name: string) =>
  page
    .getByRole("dialog", { name: /^Add an? / })
    .getByRole("button", { name })
    .click();

it("imports a Notion database as its mapping and rules say", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn();
  const { page } = client;
  await showRoute(page, "/home/settings?panel=integrations");
  await press(page, "Connect Notion");
  await press(page, "Connect");
  await waitForOpened(client);
  await press(page, "Cancel");
  await page.getByRole("button", { name: "Connect", exact: true }).waitFor();
  expect(await page.getByRole("alert").count()).toBe(0);
  await agreeInBrowser(desk, client, () => press(page, "Connect"));
  await page.getByText("Connected Harbour Cycles").waitFor();

  await press(page, "Add database");
  await page.getByText("Opening weekend").waitFor();
  await page.getByText("Opening weekend").click();
  await press(page, "Continue");
  await page.getByText("Notion property", { exact: true }).waitFor();
  await choose(page, "Tarnivex value for In progress", "To do");
  await press(page, "Continue");
  await press(page, "Business workspace");
  await addSource(page, "Add database");
  await page.getByRole("button", { name: "Import 3 tasks" }).waitFor();
  await press(page, "Import 3 tasks");
  await page.getByText("Imported 3 tasks from Notion.").first().waitFor();
  await page.getByText("Changes in Notion reach your tasks. Nothing is sent back.").waitFor();
  const tasks = await desk.service.owned({ collection: "tasks", email: desk.user.email });
  expect(tasks.find(({ title }) => title === "Rent the tent")).toMatchObject({
    status: "todo",
    priority: "high",
    lifeContext: "business",
  });

  await press(page, "Done");
  await page.getByText("One-way · 3 tasks").waitFor();
  await chooseInMenu(page, "Actions for Opening weekend", "Edit mapping and rules");
  await choose(page, "Tarnivex value for In progress", "In progress");
  await press(page, "Save changes");
  await page.getByText("Notion database updated").waitFor();
  await chooseInMenu(page, "Actions for Opening weekend", "Sync now");
  await page.getByText("Synced: 1 updated").waitFor();
  await press(page, "Add database");
  await page.getByRole("listitem").filter({ hasText: "Opening weekend" }).getByText("Already added").waitFor();
  await press(page, "Load more");
  await page.getByText("Spare parts wishlist").waitFor();
});

it("imports what Asana's preview shows, also after a preview that failed", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn();
  const { page } = client;
  await showRoute(page, "/home/settings?panel=integrations&integration=asana");
  await agreeInBrowser(desk, client, () => press(page, "Connect"));
  await press(page, "Add project");
  await page.getByText("New suppliers").click();
  await press(page, "Continue");
  await page.getByText("Asana section", { exact: true }).waitFor();
  await press(page, "Continue");
  await addSource(page, "Add project");
  await page.getByText("Skipped: 1 completed.").waitFor();
  await page.getByRole("button", { name: "Import 2 tasks" }).waitFor();
  const completed = page.getByRole("switch", { name: "Include completed tasks" });
  await desk.service.interfere({
    request: "POST /teams/:teamId?/integrations/asana/bindings/:bindingId/import/preview",
    failure: BROKEN,
  });
  await completed.click();
  await page.getByText("Could not preview the import").waitFor();
  expect(await completed.isChecked()).toBe(false);
  await page.getByRole("button", { name: "Import 2 tasks" }).waitFor();
  await completed.click();
  await press(page, "Import 3 tasks");
  await page.getByText("Imported 3 tasks from Asana.").first().waitFor();
});

it("shows both versions of a card that was changed on both sides, and takes Trello's over", async () => {
  const desk = await openDesk();
  const { page } = await desk.startAs("jonas");
  await showTeamIntegration(page, "Workshop");
  await page.getByRole("link", { name: "Trello jonas · 1 board 1 conflict", exact: true }).click();
  await press(page, "Resolve conflicts for Workshop repairs");
  await page.getByRole("button", { name: "Keep Trello" }).waitFor();
  await press(page, "Keep Trello");
  await page.getByText("No conflicts", { exact: true }).waitFor();
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "Resolve conflicts for Workshop repairs" }).waitFor({ state: "detached" });
  await press(page, "Back to integrations");
  await page.getByRole("link", { name: "Trello jonas · 1 board", exact: true }).waitFor();
  const tasks = await desk.service.owned({ collection: "tasks", email: "jonas@harbourcycles.com" });
  expect(tasks.find(({ title }) => String(title).startsWith("Rear hub and chain"))).toMatchObject({ status: "done" });
});
