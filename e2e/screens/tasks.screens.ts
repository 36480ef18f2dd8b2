import { A_TASK } from "../client";
import { showRoute } from "../controls";
import { showTeamTasks } from "../teams";
import { walk } from "./walk";

/** One line a screen: where it is, and what shows that it stands. */
const VIEWS = [
  { name: "tasks", route: "/home/tasks", shows: A_TASK },
  { name: "tasks-board", route: "/home/tasks?view=board", shows: "Pick the next book for the reading circle" },
  { name: "tasks-table", route: "/home/tasks?view=table", shows: "Priority" },
  { name: "tasks-timeline", route: "/home/tasks?view=timeline", shows: "Unscheduled" },
  { name: "categories", route: "/home/tasks?categories=1", shows: "Manage categories" },
];

walk("views", async ({ page, picture }) => {
  for (const { name, route, shows } of VIEWS) {
    await showRoute(page, route);
    await page.getByText(shows).first().waitFor();
    await page.mouse.move(0, 0);
    await picture(name);
  }
});

walk("team tasks", async ({ page, picture }) => {
  await showTeamTasks(page, "Spring launch");
  await page.getByText("Brief the weekend helpers").waitFor();
  await picture("team-tasks");
  await page.getByText("Test the rental app on the quay").click();
  await page.getByRole("button", { name: "Link issue or PR" }).click();
  await page.getByRole("button", { name: "Load more" }).waitFor();
  await picture("github-picker");
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "Link file" }).click();
  await page.getByRole("menuitem", { name: "Google Drive" }).click();
  await page.getByText("Dock permit, Fish Market.pdf").click();
  await picture("drive-picker");
});

walk("panel and form", async ({ page, picture }) => {
  await page.getByText("Bake the cake").first().click();
  await page.getByLabel("Task title").waitFor();
  await picture("task-panel");
  await page.getByRole("button", { name: "Add link" }).click();
  await page.getByRole("menuitem", { name: "Figma" }).click();
  await page.getByRole("list", { name: "Figma files" }).waitFor();
  await picture("figma-picker");
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "New task" }).last().click();
  await page.getByRole("dialog", { name: "New task" }).waitFor();
  await picture("task-form");
});
