import { expect, it } from "vitest";
import { findSeriousFaults } from "./accessibility";
import { A_TASK, openDesk } from "./client";
import { currentRoute, settle, showRoute } from "./controls";
import { chooseOption, storedTask, titlesIn } from "./task-steps";

it("filters, keeps the filter as a preset, and orders the list", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const chip = page.getByRole("button", { name: "Remove category filter Health" });
  const titles = () => titlesIn(page);
  const faults = async () => {
    await settle(page);
    return findSeriousFaults(page);
  };

  // Choosing a category loads the list again, and the panel must stay open meanwhile.
  await button("Filter").click();
  await chooseOption(page, "Filter by category", "Health");
  await page.getByText(A_TASK).waitFor({ state: "detached" });
  await page.getByLabel("Preset name").fill("Body");
  await page.keyboard.press("Enter");
  await page.getByText("Filter preset saved").waitFor();
  expect(await faults()).toEqual([]);

  await chip.click();
  await page.getByText(A_TASK).waitFor();
  await page.reload();
  await button("Filter").click();
  await button("Body").click();
  await chip.waitFor();
  await button("Body options").click();
  await page.getByRole("menuitem", { name: "Delete preset" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete preset" }).click();
  await page.getByText("Filter preset deleted").waitFor();
  await expect.poll(() => page.evaluate(() => document.activeElement?.ariaLabel)).toBe("Filter, 1 active");
  await page.keyboard.press("Enter");
  await button("Clear filters").click();
  await page.getByText(A_TASK).waitFor();

  await button("Display").click();
  await chooseOption(page, "Group tasks by", "None");
  const manual = await titles();
  await chooseOption(page, "Order tasks by", "Title");
  const byTitle = manual.toSorted((a, b) => a.localeCompare(b));
  expect(byTitle).not.toEqual(manual);
  await expect.poll(titles).toEqual(byTitle);
  expect(await faults()).toEqual([]);
});

it("opens what a link names: a task of the other workspace, and a blank form for a day that doesn't exist", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const title = "Count the helmets";
  const record = { title, lifeContext: "business", status: "todo", priority: "low", position: 0 };
  const { id } = await desk.service.add({ collection: "tasks", email: desk.user.email, record });

  await showRoute(page, `/home/tasks/${id}`);
  const panel = page.getByRole("complementary", { name: title });
  await panel.waitFor();
  await expect.poll(() => currentRoute(page)).toBe(`/home/tasks/${id}`);
  await panel.getByRole("button", { name: /^Close/ }).click();
  await expect.poll(() => currentRoute(page)).toBe("/home/tasks");
  await page.keyboard.press("/");
  await page.keyboard.type("helmets");
  await page.getByText("No tasks match your filters").waitFor();

  await showRoute(page, "/home/tasks?create=1&due=2026-13-45");
  await page.getByRole("dialog").waitFor();
  await expect.poll(() => currentRoute(page)).toBe("/home/tasks");
});

it("counts all tasks in the sidebar under a filter, and takes no project along to the other workspace", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const sidebarCount = async () => Number((await page.getByRole("link", { name: /^Tasks/ }).innerText()).match(/\d+/));
  const all = await sidebarCount();
  await page.getByRole("button", { name: "Filter", exact: true }).click();
  await page.getByRole("button", { name: /^Filter by project/ }).click();
  await page.getByRole("menuitemradio", { name: "Week at the cabin" }).click();
  await page.keyboard.press("Escape");
  await page.getByText("Return library books").waitFor({ state: "detached" });
  expect(await sidebarCount()).toBe(all);
  const outside = await storedTask(page, "Return library books");
  await desk.service.change({ collection: "tasks", id: outside?.id ?? "", changes: { status: "done" } });
  await expect.poll(sidebarCount).toBe(all - 1);

  await page.getByRole("button", { name: "Workspace: Personal" }).click();
  await page.getByRole("menu").getByText("Business").first().click();
  await page.getByText("Compare helmet supplier quotes").waitFor();
  await expect.poll(() => page.url()).not.toContain("project=");
});
