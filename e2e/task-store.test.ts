import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { expectAccessible } from "./accessibility";
import { addNora, chooseInUserMenu, type Desk, openDesk, showTasks } from "./client";
import { goOffline, showRoute } from "./controls";
import { replaceTasks, showView, storedTasks, taskElement, titlesIn } from "./task-steps";
import { findTeamId } from "./teams";

const FIVE = ["One", "Two", "Three", "Four", "Five"];

/** Returns a function that lists the HTTP statuses of all deletes since this call. */
async function watchDeletes({ service }: Desk): Promise<() => Promise<number[]>> {
  const all = async () => (await service.requests()).filter(({ method }) => method === "DELETE");
  const before = (await all()).length;
  return async () => (await all()).slice(before).map(({ status }) => status);
}

async function deleteTask(page: Page, title: string): Promise<void> {
  await taskElement(page, title).click({ button: "right" });
  await page.getByRole("menuitem", { name: "Delete task" }).click();
  await page.getByText(`Task "${title}" deleted`).waitFor();
  await page.getByRole("menu").waitFor({ state: "detached" });
}

it("deletes only what is not undone, also when the window closes before the time is up", async () => {
  const desk = await openDesk();
  const { page, quit } = await desk.startSignedIn();
  await replaceTasks(page, FIVE);
  const deletes = await watchDeletes(desk);

  await deleteTask(page, "One");
  await page.getByRole("button", { name: "Undo" }).click();
  await expect.poll(() => titlesIn(page)).toEqual(FIVE);
  await deleteTask(page, "Two");
  expect(await deletes()).toEqual([]);
  await showView(page, "Board");
  await expect.poll(() => titlesIn(page)).toEqual(["One", "Three", "Four", "Five"]);
  await expect.poll(deletes).toEqual([200]);

  await desk.service.interfere({ request: "DELETE /tasks/:taskId", delayMs: 800, times: 3 });
  await taskElement(page, "Three").click({ modifiers: ["Control"] });
  await taskElement(page, "Five").click({ modifiers: ["Shift"] });
  await page.keyboard.press("Delete");
  await page.getByText("Deleted 3 tasks").waitFor();
  await quit();
  expect(await deletes()).toEqual([200, 200, 200, 200]);

  const next = await desk.start();
  await showTasks(next.page, "One");
  expect(await titlesIn(next.page)).toEqual(["One"]);
});

it("deletes in the name of the account that asked, before another takes over", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await addNora(page);
  await chooseInUserMenu(page, /^Switch to Maja/);
  await page.getByText("Switched to Maja Lindqvist").waitFor();
  await showTasks(page);
  await replaceTasks(page, FIVE);
  const deletes = await watchDeletes(desk);

  await deleteTask(page, "Two");
  await chooseInUserMenu(page, /^Switch to nora/);
  await page.getByRole("button", { name: "Account menu for nora" }).waitFor();
  expect(await deletes()).toEqual([200]);
  await showTasks(page, "No tasks yet");
  expect(await page.getByRole("alert").count()).toBe(0);
  expect(await page.locator(".ui-toast:not(.is-exiting)", { hasText: "Undo" }).count()).toBe(0);
});

it("keeps the list while offline, takes a tick back, and catches up by itself", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await replaceTasks(page, FIVE);
  const id = (await taskElement(page, "Five").getAttribute("data-task-id")) ?? "";

  const goOnline = await goOffline(page);
  await desk.service.change({ collection: "tasks", id, changes: { title: "Renamed elsewhere" } });
  await taskElement(page, "One").getByLabel("Mark as done").click();
  await page
    .getByRole("alert")
    .filter({ hasText: /offline/i })
    .waitFor();
  await taskElement(page, "One").getByLabel("Mark as done").waitFor();
  // Wait until the event about the renamed task has arrived, which the client must ignore while it is offline.
  await page.waitForTimeout(1000);
  expect(await titlesIn(page)).toEqual(FIVE);

  await goOnline();
  await taskElement(page, "Renamed elsewhere").waitFor();
  expect((await storedTasks(page)).filter(({ status }) => status === "done")).toEqual([]);
});

it("adds, renames, recolours and deletes a category", async () => {
  const { page } = await (await openDesk()).startSignedIn();
  const stored = async () =>
    (await page.evaluate(() => window.tasks.listCategories({ lifeContext: "personal" }))).categories.at(-1);
  await page.getByRole("button", { name: "Display" }).click();
  await page.getByRole("button", { name: "Manage categories" }).click();
  await page.getByLabel("Add category").fill("Garden");
  await page.keyboard.press("Enter");
  await page.getByRole("button", { name: "Color for Garden" }).waitFor();
  await page.getByLabel("Category name").last().fill("Allotment");
  await page.keyboard.press("Enter");

  await page.getByRole("button", { name: "Color for Allotment" }).click();
  await expectAccessible(page);
  await page.getByRole("button", { name: "#e11d48" }).click();
  await expect.poll(stored).toMatchObject({ name: "Allotment", color: "#e11d48" });

  await page.getByRole("button", { name: "Allotment actions" }).click();
  await page.getByRole("menuitem", { name: "Delete" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await page.getByText("Category deleted").waitFor();
  expect((await stored())?.name).not.toBe("Allotment");
});

it("opens the tasks with an expired token by one refresh, however late its other reads are refused", async () => {
  const desk = await openDesk();
  const { service } = desk;
  const { page } = await desk.startSignedIn();
  const teamId = await findTeamId(page, "Spring launch");
  const { tasks } = await page.evaluate((id) => window.tasks.listByTeam(id, { lifeContext: "business" }), teamId);

  // These requests are delayed until the token has been renewed, so the service refuses their old one.
  await service.interfere({ request: "GET /teams/:teamId/tasks", delayMs: 1500, times: 2 });
  await service.interfere({ request: "GET /task-categories", delayMs: 2000 });
  await service.interfere({ request: "POST /auth/refresh", delayMs: 600 });
  const before = (await service.requests()).length;
  await service.expireAccessTokens();
  const reads = page.evaluate(
    (id) =>
      Promise.all([
        window.tasks.listByTeam(id, { lifeContext: "business" }),
        window.tasks.listCategories({ lifeContext: "business" }),
        ...Array.from({ length: 10 }, (_, more) => window.tasks.list({ lifeContext: "business", limit: 1 + more })),
      ]),
    teamId,
  );
  await showRoute(page, `/home/teams/${teamId}?tab=work&section=tasks`);
  await taskElement(page, tasks.find(({ status }) => status === "todo")?.title ?? "").waitFor();
  await reads;

  const seen = (await service.requests()).slice(before);
  expect(seen.filter(({ status }) => status === 401).length).toBeGreaterThanOrEqual(10);
  expect(seen.filter(({ path }) => path === "/auth/refresh").map(({ status }) => status)).toEqual([200]);
  expect(await page.getByRole("dialog", { name: "Session expired" }).count()).toBe(0);
  expect(await page.getByRole("alert").count()).toBe(0);
});
