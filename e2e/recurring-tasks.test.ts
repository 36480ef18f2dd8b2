/*
 * Drives recurring rules through the interface and checks the outcome in two places: the rows on
 * the page and the records held by the desk's service. The first test follows a single rule from
 * creation to deletion, so its steps depend on one another. The second leaves rule-making to the
 * service and watches the open page catch up.
 */
import { expect, it } from "vitest";
import { type Desk, isStreamUp, openDesk, showTasks } from "./client";
import { button, showRoute } from "./controls";
import { chooseFor, menuItem } from "./library-steps";
import { openTask, taskPane } from "./task-steps";
import { ruleRow, showBusiness } from "./template-steps";

/**
 * Reads from the service rather than the page, so a row that was drawn but not stored does not
 * count.
 */
const titled = async (desk: Desk, collection: string, title: string) =>
  (await desk.service.owned({ collection, email: desk.user.email })).filter((record) => record.title === title);

it("makes a rule and its first task, pauses it, and deletes it without the task", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await showRoute(page, "/home/recurring-tasks?create=1");
  await button(page, "Repeat: Every weekday").click();
  // Due today on every day of the week.
  await menuItem(page, "Every day").click();
  await page.getByPlaceholder("Recurring task").fill("Stand-up");
  await page.keyboard.press("Enter");
  await page.getByText("Recurring task created").waitFor();
  await ruleRow(page, "Stand-up").getByText("Every day at 9:00 AM").waitFor();
  // Nine o'clock is worked out inside the page so that its time zone applies, not that of the test
  // process. setHours returns a number, hence the second Date around it.
  const dueDate = await page.evaluate(() => new Date(new Date().setHours(9, 0, 0, 0)).toISOString());
  // Matching against a one-element array also fails when a second task was spawned.
  expect(await titled(desk, "tasks", "Stand-up")).toMatchObject([{ dueDate }]);

  await showTasks(page, "Stand-up");
  await openTask(page, "Stand-up");
  await taskPane(page).getByRole("link", { name: "Every day at 9:00 AM" }).click();
  const dialog = page.getByRole("dialog", { name: "Edit recurring task" });
  await button(dialog, /^Repeat:/).click();
  await menuItem(page, "Custom…").click();
  await dialog.getByLabel("Every", { exact: true }).fill("45");
  await button(dialog, "Save changes").click();
  await ruleRow(page, "Stand-up").getByText("Every 45 days at 9:00 AM").waitFor();
  await dialog.waitFor({ state: "detached" });

  await page.getByRole("switch", { name: "Pause Stand-up" }).click();
  await ruleRow(page, "Stand-up").getByText("Paused").waitFor();
  // The switch sits on a row that can open an editor, so this makes sure that pausing did not open
  // it as well.
  expect(await page.getByRole("dialog").count()).toBe(0);
  await page.reload();
  await page.locator(".recurring-row.library-row--muted").first().waitFor();
  // The s flag lets the dot cross the line breaks that innerText puts between the parts of a row.
  expect(await page.locator(".recurring-row").first().innerText()).toMatch(/Stand-up.*Paused/s);

  await chooseFor(ruleRow(page, "Stand-up"), "Delete recurring task");
  await page.getByText('"Stand-up" will stop spawning new tasks.').waitFor();
  await button(page, "Delete").click();
  await ruleRow(page, "Stand-up").waitFor({ state: "detached" });
  expect(await titled(desk, "tasks", "Stand-up")).toHaveLength(1);
});

it("follows the workspace and another client", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  // The stream has to be up before the record is added below, since the page is not reloaded to
  // fetch it.
  await expect.poll(() => isStreamUp(page)).toBe(true);
  await showRoute(page, "/home/recurring-tasks");
  await ruleRow(page, "Water the plants").waitFor();
  await showBusiness(page);
  await ruleRow(page, "Send the invoices").waitFor();
  expect(await ruleRow(page, "Water the plants").count()).toBe(0);

  const [invoices] = await titled(desk, "recurring-tasks", "Send the invoices");
  // Clearing the id keeps the copy from carrying that of the existing rule.
  const record = { ...invoices, id: undefined, title: "Count the till" };
  await desk.service.add({ collection: "recurring-tasks", email: desk.user.email, record });
  await ruleRow(page, "Count the till").waitFor();
});
