import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { expectAccessible } from "./accessibility";
import { A_TASK, openDesk, openedOutside, releaseHeld, waitForOpened } from "./client";
import { showRoute } from "./controls";

const FRAME = "figma.com/design/kQr7RentalApp01/Rental-app?node-id=12%3A34&t=x";
const ADDING = "POST /tasks/:taskId/figma-links";

const dialogOf = (page: Page) => page.getByRole("dialog", { name: "Add a Figma link" });
const cardsOf = (page: Page) => page.getByRole("list", { name: "Figma links" }).getByRole("listitem");

async function startFirstLink(page: Page, title: string): Promise<void> {
  await page.locator("[data-task-id]").getByText(title).click();
  await page.getByRole("button", { name: "Add link" }).press("Enter");
  await page.getByRole("menuitem", { name: "Figma" }).press("Enter");
}

async function choose(page: Page, select: string, option: string): Promise<void> {
  await dialogOf(page).getByLabel(select, { exact: true }).click();
  await page.getByRole("option", { name: option }).last().click();
}

it("pastes a frame's link, previews it, opens it and removes it", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn();
  const { page } = client;
  await page.route("https://embed.figma.com/**", (route) =>
    route.fulfill({ contentType: "text/html", body: "The frame" }),
  );
  const dialog = dialogOf(page);
  const field = dialog.getByLabel("Figma link", { exact: true });

  await startFirstLink(page, A_TASK);
  await dialog.getByRole("button", { name: "Paste a link instead" }).click();
  await page.keyboard.insertText("figma.com/design/kQr7Locked00004");
  await page.keyboard.press("Enter");
  await dialog.locator(".ui-field").getByText("Your Figma account cannot open that file.").waitFor();
  await field.fill(FRAME);
  await dialog.getByText("Adds a Figma design link").waitFor();
  await desk.service.interfere({ request: ADDING, held: true });
  await field.press("Enter");
  await field.press("Enter");
  await releaseHeld(desk);
  await dialog.waitFor({ state: "detached" });
  expect(await cardsOf(page).allInnerTexts()).toEqual([expect.stringContaining("Rental app, screens")]);

  await page.getByRole("button", { name: "Add Figma link" }).click();
  await dialog.getByRole("button", { name: "Paste a link instead" }).click();
  await field.fill(FRAME);
  await dialog.getByText("This Figma link is already added.").waitFor();
  await field.press("Enter");
  await page.keyboard.press("Escape");
  await dialog.waitFor({ state: "detached" });
  expect((await desk.service.requests()).filter(({ path }) => path.endsWith("/figma-links"))).toHaveLength(2);

  await page.getByLabel("Open in Figma: Rental app, screens").click();
  await expect
    .poll(() => openedOutside(client))
    .toEqual(["https://www.figma.com/design/kQr7RentalApp01?node-id=12-34"]);
  const more = page.getByLabel("More actions: Rental app, screens");
  await more.click();
  await page.getByRole("menuitem", { name: "Show preview" }).click();
  await page.getByTitle("Figma preview: Rental app, screens").contentFrame().getByText("The frame").waitFor();
  await page.getByText("Loading Figma preview").waitFor({ state: "detached" });

  await more.click();
  await page.getByRole("menuitem", { name: "Remove link" }).click();
  const question = page.getByRole("alertdialog", { name: "Remove Figma link?" });
  await desk.service.interfere({
    request: "DELETE /tasks/:taskId/figma-links/:linkId",
    failure: { status: 409, code: "FIGMA_RATE_LIMITED" },
  });
  await question.getByRole("button", { name: "Remove link" }).click();
  await question.getByText("Figma is busy. Try again in a moment.").waitFor();
  await question.getByRole("button", { name: "Remove link" }).click();
  await question.waitFor({ state: "detached" });
  expect(await cardsOf(page).count()).toBe(0);
  expect(await page.locator(":focus").innerText()).toBe("Add link");
});

it("connects the account from the picker, and finds a file in the saved sources", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn();
  const { page } = client;
  const dialog = dialogOf(page);
  const files = dialog.getByRole("list", { name: "Figma files" }).getByRole("button");
  await page.evaluate(() => window.figma.disconnect());

  await startFirstLink(page, A_TASK);
  const connect = dialog.getByRole("button", { name: "Connect Figma" });
  await connect.click();
  await waitForOpened(client);
  await dialog.locator(".oauth-waiting").getByRole("button", { name: "Cancel" }).click();
  await connect.waitFor();
  expect(await dialog.getByRole("alert").count()).toBe(0);
  await connect.click();
  const address = await waitForOpened(client, 1);
  await desk.launch({ args: [(await desk.service.consent({ address })).link] }).ended;
  await page.getByText(`Connected ${desk.user.email}`).waitFor();

  await expect.poll(() => files.count()).toBe(25);
  await expectAccessible(page);
  await dialog.getByRole("button", { name: "Load more" }).click();
  await expect.poll(() => files.count()).toBe(30);
  await choose(page, "Figma team", "Old brand");
  await dialog.getByRole("button", { name: "Manage Figma teams" }).waitFor();
  await choose(page, "Figma team", "Shop and signs");
  await files.getByText("Signs for the docks").waitFor();
  expect(await dialog.getByLabel("Project").count()).toBe(0);
  await choose(page, "Figma team", "Harbour Cycles");
  await dialog.getByLabel("Search Figma files").fill("dock map");
  await expect.poll(() => files.allInnerTexts()).toEqual([expect.stringContaining("Dock map")]);

  await desk.service.interfere({
    request: ADDING,
    held: true,
    failure: { status: 404, code: "FIGMA_ITEM_NOT_FOUND" },
  });
  await files.click();
  await dialog.getByText("Adding link…").waitFor();
  await releaseHeld(desk);
  await dialog.locator(".ui-dialog__banner").getByText("That Figma file could not be found.").waitFor();
  // The row loses the focus while it is disabled. The key must still not delete the task behind the dialog.
  await page.keyboard.press("Backspace");
  await files.click();
  await dialog.waitFor({ state: "detached" });
  await cardsOf(page).getByText("Dock map").waitFor();
});

it("links a team's task through the team's account, beside the Slack message that it came from", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const dialog = dialogOf(page);
  const teamId = await page.evaluate(async () => {
    await window.figma.disconnect();
    return (await window.teams.list({})).teams.find(({ name }) => name === "Spring launch")?.id;
  });
  await showRoute(page, `/home/teams/${teamId}?tab=work&section=tasks`);
  await page.locator("[data-task-id]").getByText("Order signs for the five docks").click();
  await cardsOf(page).getByText("Figma design · Preview out of date").waitFor();
  await page.getByRole("link", { name: "Open the Slack message in #opening-weekend" }).waitFor();
  await expectAccessible(page);

  await page.getByRole("button", { name: "Add Figma link" }).click();
  expect(await dialog.getByRole("button", { name: /Dock map.*Linked/ }).isDisabled()).toBe(true);
  await dialog.getByRole("button", { name: "Rental app, screens" }).click();
  await dialog.waitFor({ state: "detached" });
  expect(await cardsOf(page).count()).toBe(3);

  await page.getByLabel("More actions: Dock map").click();
  await page.getByRole("menuitem", { name: "Remove link" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Remove link" }).click();
  await page.getByText("Figma link removed").waitFor();
  await page.reload();
  await expect
    .poll(() => cardsOf(page).locator("b").allInnerTexts())
    .toEqual(["Signs for the docks", "Rental app, screens"]);
});
