import type { CreateTaskRequest } from "@shared/productivity/tasks";
import type { Locator, Page } from "playwright-core";
import { expect } from "vitest";
import type { Desk } from "./client";

export const taskElement = (page: Page, title: string): Locator =>
  page.locator("#main-content [data-task-id]").filter({ has: page.getByText(title, { exact: true }) });

/** The titles of the tasks in the list or on the board, from top to bottom. */
export const titlesIn = (where: Page | Locator): Promise<string[]> =>
  where
    .locator(":is(.tasks-list-view, .board) :is(.tm-row__title, .tm-card__title), :scope.board__col .tm-card__title")
    .allTextContents();

/** Replaces the user's personal tasks by new ones in this order, and waits until the first one is shown. */
export async function replaceTasks(page: Page, titles: string[], fields: Partial<CreateTaskRequest> = {}) {
  await page.evaluate(
    async ([titles, fields]) => {
      for (const { id } of (await window.tasks.list({ lifeContext: "personal" })).tasks) {
        await window.tasks.delete(id);
      }
      for (const [position, title] of titles.entries()) {
        const { id } = await window.tasks.create({ ...fields, title, lifeContext: "personal" });
        await window.tasks.update(id, { position });
      }
    },
    [titles, { dueDate: new Date().toISOString(), ...fields }] as const,
  );
  await expect.poll(() => titlesIn(page)).toEqual(titles);
}

export const storedTasks = async (page: Page) =>
  (await page.evaluate(() => window.tasks.list({ lifeContext: "personal" }))).tasks;

export async function groupTasksBy(page: Page, grouping: string): Promise<void> {
  await page.getByRole("button", { name: "Display" }).click();
  await chooseOption(page, "Group tasks by", grouping);
  await page.keyboard.press("Escape");
  await page.getByRole("combobox", { name: "Group tasks by" }).waitFor({ state: "detached" });
}

export const showView = (page: Page, name: string): Promise<void> =>
  page.getByLabel("Task views").getByText(name).click();

/** Drags a task to a height of the target: 0 is its top edge, 1 its bottom edge. */
export async function dragTask(page: Page, source: Locator, target: Locator, height = 0.75): Promise<void> {
  const [from, to] = [await source.boundingBox(), await target.boundingBox()];
  if (!from || !to) {
    throw new Error("Both ends of a drag have to be in sight");
  }
  await page.mouse.move(from.x + from.width / 2, from.y + from.height / 2);
  await page.mouse.down();
  await page.mouse.move(from.x + from.width / 2 + 12, from.y + from.height / 2, { steps: 3 });
  await page.locator(".sortable-grip-list--dragging").waitFor();
  await page.mouse.move(to.x + to.width / 2, to.y + to.height * height, { steps: 4 });
  await page.mouse.up();
}

/** Returns a function that counts the requests for changing a task since this call. */
export async function countTaskWrites(desk: Desk): Promise<() => Promise<number>> {
  const count = async () =>
    (await desk.service.requests()).filter(({ method, path }) => method === "PATCH" && path.startsWith("/tasks/"))
      .length;
  const before = await count();
  return async () => (await count()) - before;
}

export const taskPane = (page: Page): Locator => page.locator(".detail-pane");

/** Opens a task in the panel and returns its id. */
export async function openTask(page: Page, title: string): Promise<string> {
  await taskElement(page, title).getByText(title, { exact: true }).click();
  await page.getByRole("complementary", { name: title }).waitFor();
  return (await taskElement(page, title).getAttribute("data-task-id")) ?? "";
}

/** Waits for the stored task to match the assertion that follows. */
export const expectStored = (page: Page, id: string) =>
  expect.poll(() => page.evaluate((id) => window.tasks.get(id), id));

export const storedTask = async (page: Page, title: string) =>
  (await storedTasks(page)).find((task) => task.title === title);

/** Selects an option in the "Filter" or "Display" panel. */
export async function chooseOption(page: Page, select: string, name: string): Promise<void> {
  await page.getByRole("combobox", { name: select }).click();
  await page.getByRole("option", { name, exact: true }).click();
}
