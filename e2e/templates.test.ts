import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { failures } from "../local-service/controls";
import { A_TASK, type Desk, openDesk, showTasks } from "./client";
import { button, showRoute } from "./controls";
import { openTask, taskPane } from "./task-steps";
import { findTeamId } from "./teams";
import { deleteTemplate, showBusiness, templateCard } from "./template-steps";

const owned = (desk: Desk, collection: string, email = desk.user.email) => desk.service.owned({ collection, email });
const titled = async (desk: Desk, collection: string, title: string, email?: string) =>
  (await owned(desk, collection, email)).find((record) => record.title === title);

async function tasksOfProject(desk: Desk, title: string, email?: string) {
  const project = await titled(desk, "projects", title, email);
  return (await owned(desk, "tasks", email)).filter(({ projectId }) => projectId === project?.id);
}

const tick = (page: Page, title: string) => page.locator(".ui-check", { hasText: title }).click();

async function useTemplate(page: Page) {
  await button(page, "Use template").click();
  await page.locator(".template-apply").waitFor({ state: "detached" });
}

it("makes what the dialog shows, of starters and of saved templates", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await showBusiness(page);
  await showRoute(page, "/home/projects?create=1");
  await page.getByText("From template").click();
  await page.locator('[aria-current="true"]', { hasText: "Projects" }).waitFor();

  await templateCard(page, "Product launch").click();
  await page.getByText("Creates 1 project and 4 tasks").waitFor();
  const titles = await page.locator(".template-apply .ui-check").allInnerTexts();
  for (const title of titles) {
    await tick(page, title);
  }
  await button(page, "Use template").click();
  await page.getByText("Select at least one task to include.").waitFor();
  const kept = titles.filter((_, index) => index % 2 === 0);
  for (const title of kept) {
    await tick(page, title);
  }
  await useTemplate(page);
  expect(await tasksOfProject(desk, "Product launch")).toMatchObject(
    kept.map((title) => ({ title, categoryId: expect.any(String) })),
  );

  await templateCard(page, "Repair evening").click();
  await page.getByLabel("Description").fill("In the yard");
  await tick(page, "Buy drinks");
  await useTemplate(page);
  expect(await titled(desk, "projects", "Repair evening")).toMatchObject({ description: "In the yard" });
  expect(await tasksOfProject(desk, "Repair evening")).toMatchObject([
    { title: "Invite the neighbours" },
    { title: "Prepare the stands" },
  ]);

  await button(page, /^All templates/).click();
  await templateCard(page, "Bike service").click();
  await page.getByLabel("Priority").click();
  await page.getByRole("option", { name: "Urgent" }).click();
  await page.getByLabel("Due in (days)").fill("5");
  await useTemplate(page);
  const dueDate = await page.evaluate(() => new Date(new Date().setHours(5 * 24, 0, 0, 0)).toISOString());
  expect(await titled(desk, "tasks", "Bike service")).toMatchObject({ priority: "urgent", dueDate });

  await showRoute(page, "/home/projects");
  await page.locator(".rd-row", { hasText: "Product launch" }).getByText("0 of 2").waitFor();
  await showTasks(page, "Bike service");
});

it("lists a template that was just saved, and brings a deleted one back at the second try", async () => {
  const desk = await openDesk();
  const odd = { kind: "project", title: "Odd", lifeContext: "personal", position: 9, payload: { taskTemplates: 7 } };
  await desk.service.add({ collection: "templates", email: desk.user.email, record: odd });
  const { page } = await desk.startSignedIn();
  await showRoute(page, "/home/templates");
  await templateCard(page, "Odd").click();
  await useTemplate(page);

  const categories = page.getByRole("navigation", { name: "Template categories" });
  const counts = await categories.innerText();
  await page.getByLabel("Search templates").fill(" ROUTINES ");
  await expect
    .poll(() => page.locator(".template-card b").allInnerTexts())
    .toEqual(["Sunday evening", "Morning startup", "Evening shutdown", "Weekly planning ritual"]);
  expect(await categories.innerText()).toBe(counts);

  await showTasks(page);
  await openTask(page, A_TASK);
  await taskPane(page).getByLabel("Task actions").click();
  await page.getByRole("menuitem", { name: "Save as template" }).click();
  await button(page, "Save template").click();
  await page.getByRole("dialog", { name: "Save as template" }).waitFor({ state: "detached" });
  await showRoute(page, "/home/templates?kind=saved");
  await deleteTemplate(page, A_TASK);
  await templateCard(page, A_TASK).waitFor({ state: "detached" });
  await desk.service.interfere({ request: "POST /templates", failure: failures.unavailable });
  await button(page, "Undo").click();
  await button(page.locator(".ui-toast", { hasText: "temporarily unavailable" }), "Undo").click();
  await templateCard(page, A_TASK).waitFor();
  expect((await owned(desk, "templates")).filter(({ title }) => title === A_TASK)).toHaveLength(1);
});

it("applies a teammate's template and a starter in a team, and restores a template with its sharing", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const teamId = await findTeamId(page, "Spring launch");
  await showRoute(page, `/home/teams/${teamId}?tab=work&section=projects&create=1`);
  await page.getByText("From template").click();
  await page.locator('[aria-pressed="true"]', { hasText: "Projects" }).waitFor();
  await templateCard(page, "Pop-up stand").click();
  await page.getByText("Team template", { exact: true }).waitFor();
  await useTemplate(page);
  expect(await tasksOfProject(desk, "Pop-up stand")).toMatchObject(
    Array(3).fill({ teamId, visibility: "private", categoryId: null }),
  );

  await showRoute(page, `/home/teams/${teamId}?settings=templates`);
  await templateCard(page, "Weekly review").click();
  await page.getByLabel("Project", { exact: true }).click();
  await page.getByRole("option", { name: "Pop-up stand" }).click();
  await useTemplate(page);
  expect((await tasksOfProject(desk, "Pop-up stand")).at(-1)).toMatchObject({
    title: "Weekly review",
    teamId,
    subtasks: { length: 3 },
  });

  await deleteTemplate(page, "New helper");
  await page.getByText('"New helper" will be permanently removed from your team library.').waitFor();
  await button(page, "Delete").click();
  await button(page, "Undo").click();
  const saved = page.getByRole("region", { name: "Saved by your team" }).locator("b");
  await expect.poll(() => saved.allInnerTexts()).toEqual(["Pop-up stand", "New helper"]);
  expect(await titled(desk, "templates", "New helper")).toMatchObject({ teamId, visibility: "public" });
});

it("leads through all cards of a long library with Tab, although few are drawn", async () => {
  const desk = await openDesk();
  const count = 70;
  const record = { kind: "task", title: "Stand {n}", lifeContext: "personal", payload: { taskTitle: "Stand" } };
  await desk.service.addMany({ collection: "templates", email: desk.user.email, count, record });
  const { page } = await desk.startSignedIn();
  await showRoute(page, "/home/templates");
  await page.getByLabel("Search templates").fill("stand ");
  await expect.poll(() => page.locator(".template-card").filter({ hasNotText: "Stand" }).count()).toBe(0);
  expect(await page.locator(".template-card").count()).toBeLessThan(count);

  await page.locator(".template-card").first().focus();
  const titles = new Set<string>();
  for (let card = 0; card < count; card += 1) {
    titles.add(await page.locator(".template-card:focus b").innerText());
    // The next stop is the card's menu.
    await page.keyboard.press("Tab");
    await page.keyboard.press("Tab");
  }
  expect(titles.size).toBe(count);
});
