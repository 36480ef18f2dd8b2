import type { Locator, Page } from "playwright-core";
import { expect, it } from "vitest";
import { expectAccessible } from "./accessibility";
import { A_TASK, type Client, openDesk, openedOutside, waitForOpened } from "./client";
import { button } from "./controls";
import { openTask, taskElement, taskPane } from "./task-steps";
import { findTeamId, showTeamTasks } from "./teams";

const READ_ONLY = "maja.lindqvist@example.com";

const choose = (page: Page, name: string | RegExp) => page.getByRole("menuitem", { name }).click();
const hasFocus = (element: Locator) => expect.poll(() => element.evaluate((it) => it.matches(":focus"))).toBe(true);

async function addLink(page: Page, kind: string): Promise<void> {
  await button(page.locator(".detail-pane"), "Add link").click();
  await choose(page, kind);
}

/** Returns the address that the client opens in the browser because of this action. */
async function openedBy(client: Client, action: () => Promise<unknown>): Promise<string> {
  const before = openedOutside(client).length;
  await action();
  return waitForOpened(client, before);
}

it("adds a pasted meeting in its plain form and only once, joins and removes it", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn();
  const { page } = client;
  await openTask(page, A_TASK);
  const pane = taskPane(page);
  const section = pane.getByRole("region", { name: "Meeting" });
  const dialog = page.getByRole("dialog", { name: "Add a meeting link" });
  const field = dialog.getByLabel("Meeting link");

  await addLink(page, "Meeting");
  await hasFocus(page.getByRole("menuitem", { name: "Paste a link" }));
  await page.getByRole("menuitem", { name: "Set a date and time on this task first." }).waitFor();
  await page.keyboard.press("Escape");
  await section.waitFor({ state: "detached" });
  await hasFocus(button(pane, "Add link"));

  await addLink(page, "Meeting");
  await page.keyboard.press("Enter");
  await hasFocus(field);
  await field.fill("meet.google.com/abc-defg-hij/");
  await dialog.getByText("Adds a Google Meet link").waitFor();
  await field.press("Enter");
  await dialog.waitFor({ state: "detached" });
  const joined = await openedBy(client, () => button(section, "Join Google Meet meeting").click());
  expect(joined).toBe("https://meet.google.com/abc-defg-hij");
  await taskElement(page, A_TASK).getByRole("img", { name: "Meeting: Google Meet" }).waitFor();

  await button(section, "Add meeting").click();
  await choose(page, "Paste a link");
  await field.fill("https://MEET.Google.com/abc-defg-hij");
  await dialog.getByText("This meeting link is already on the task.").waitFor();
  expect(await button(dialog, "Add link").isDisabled()).toBe(true);
  await expectAccessible(page);
  await button(dialog, "Cancel").click();
  await hasFocus(button(section, "Add meeting"));

  const question = page.getByRole("alertdialog", { name: "Remove meeting link?" });
  const failure = { status: 403, code: "FORBIDDEN" } as const;
  await desk.service.interfere({ request: "DELETE /tasks/:taskId/meeting-links/:linkId", failure });
  await button(section, "Google Meet link actions").click();
  await choose(page, "Remove link");
  await button(question, "Remove link").click();
  await question.getByRole("alert").waitFor();
  await button(question, "Remove link").click();
  await question.waitFor({ state: "detached" });
  expect(await section.count()).toBe(0);
});

it("asks a read-only account for the right to create meetings, and asks before a second meeting", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn({ expectedErrors: /is on holiday/ });
  const { page } = client;
  await openTask(page, "Drop the car at the garage");
  const pane = taskPane(page);
  const section = pane.getByRole("region", { name: "Meeting" });
  const answer = async (link: string) => expect(await desk.launch({ args: [link] }).ended).toBe(0);
  const allow = () => openedBy(client, () => choose(page, "Allow creating meetings"));

  await addLink(page, "Meeting");
  await allow();
  await section.getByText("Waiting for browser…").waitFor();
  client.tell({ type: "blur" });
  client.tell({ type: "focus" });
  await section.waitFor({ state: "detached" });
  expect(await page.getByRole("alert").count()).toBe(0);

  await addLink(page, "Meeting");
  const { link } = await desk.service.consent({ address: await allow() });
  const refusal = (reason: string) => link.replace(/code=[^&]+/, `error=server_error&error_description=${reason}`);
  await answer(refusal("Call+us").replace(/state=[^&]+/, "state=another"));
  await answer(refusal("Google+is+on+holiday"));
  await section.getByText("Google is on holiday").waitFor();

  await button(section, "Add meeting").click();
  await expectAccessible(page);
  const address = await allow();
  expect(Object.fromEntries(new URL(address).searchParams)).toMatchObject({
    login_hint: READ_ONLY,
    scope: "calendars.readwrite",
  });
  await answer((await desk.service.consent({ address })).link);
  await page.getByText("Tarnivex can now create meetings").waitFor();

  const create = () => choose(page, `Create a Google Meet meeting ${READ_ONLY}`);
  const joins = button(section, "Join Google Meet meeting");
  await addLink(page, "Meeting");
  await create();
  await joins.waitFor();
  await hasFocus(button(pane, "Add link"));
  await button(section, "Add meeting").click();
  await create();
  await button(page.getByRole("alertdialog", { name: "Create another meeting?" }), "Create meeting").click();
  await joins.nth(1).waitFor();
  await hasFocus(button(section, "Add meeting"));
});

it("learns from a refused meeting what has become of the account", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn();
  const { page } = client;
  await openTask(page, "Drop the car at the garage");
  const pane = taskPane(page);
  const account = page.getByRole("menuitem", { name: desk.user.email });
  const { connections } = await page.evaluate(() => window.integrations.listCalendarConnections());
  const change = (changes: Record<string, string>) =>
    desk.service.change({ collection: "calendar-connections", id: connections[0]?.id ?? "", changes });

  await addLink(page, "Meeting");
  await account.waitFor();
  await change({ access: "read" });
  expect(await openedBy(client, () => account.click())).toContain("calendars.readwrite");
  await button(pane, "Cancel").click();
  await pane.getByRole("region", { name: "Meeting" }).waitFor({ state: "detached" });
  expect(await page.getByRole("alert").count()).toBe(0);

  await change({ health: "reauth_required" });
  await addLink(page, "Meeting");
  await account.click();
  await page.getByText("Google Calendar access expired. Connect again.").waitFor();
  await addLink(page, "Meeting");
  await account.getByText("Reconnect this account in Settings.").waitFor();
});

it("searches, links and removes a GitHub item on a team's task", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn();
  const { page } = client;
  await showTeamTasks(page, "Spring launch");
  await openTask(page, "Test the rental app on the quay");
  const pane = taskPane(page);
  const section = pane.getByRole("region", { name: "GitHub" });
  const dialog = page.getByRole("dialog", { name: "Link GitHub issue or pull request" });
  const items = dialog.getByRole("button", { name: "harbour-cycles/" });
  const [field, search] = [dialog.getByLabel("Paste a link"), dialog.getByRole("searchbox")];
  for (const status of ["Merged", "Checks failing", "No longer accessible"]) {
    await section.getByText(status).waitFor();
  }
  await expectAccessible(page);

  await openTask(page, "Order signs for the five docks");
  await addLink(page, "GitHub");
  await button(dialog, "Load more").click();
  await expect.poll(() => items.count()).toBe(28);
  await search.fill("no such thing");
  await dialog.getByText("No items match your search").waitFor();
  await search.fill("refuse");
  await items.filter({ hasText: "Refuse returns at full docks" }).click();
  await dialog.waitFor({ state: "detached" });
  await section.getByText("Checks running").waitFor();
  const opened = await openedBy(client, () => section.getByRole("link").click());
  expect(opened).toBe("https://github.com/harbour-cycles/rental-app/pull/42");

  await button(section, "Link issue or PR").click();
  expect(await items.filter({ hasText: "#42" }).filter({ hasText: "Linked" }).isDisabled()).toBe(true);
  await field.fill("https://github.com/harbour-cycles/rental-app/issues/42");
  await dialog.getByText("Links issue harbour-cycles/rental-app#42").waitFor();
  await field.press("Enter");
  await dialog.locator(".ui-field").getByText("This GitHub item is already linked.").waitFor();
  await expectAccessible(page);

  await page.keyboard.press("Escape");
  await dialog.waitFor({ state: "detached" });
  await button(section, "Remove harbour-cycles/rental-app#42").click();
  await button(page.getByRole("alertdialog", { name: "Remove GitHub link?" }), "Remove link").click();
  await page.getByText("GitHub link removed").waitFor();
  await section.waitFor({ state: "detached" });

  await addLink(page, "GitHub");
  const other = items.filter({ hasText: "#41" });
  await other.waitFor();
  // The client hasn't noticed that the account is disconnected, so it still offers the items.
  await page.evaluate((id) => window.githubIntegration.disconnect(id), await findTeamId(page, "Spring launch"));
  await other.click();
  await dialog.getByText("GitHub is not connected").waitFor();
});
