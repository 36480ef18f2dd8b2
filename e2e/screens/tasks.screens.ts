/*
 * Pictures the task lists in their different shapes: as views, grouped, filtered, selected,
 * loading, failed, empty and for a team. The personal views are driven by the table below, while
 * the other walks change one list step by step and undo a menu or selection before the next. For
 * loading and failure the service is disturbed through `interfere` and released with `letBe` in
 * between.
 */
import { failures } from "../../local-service/controls";
import { A_TASK } from "../client";
import { showRoute } from "../controls";
import { groupTasksBy, taskElement } from "../task-steps";
import { showTeamTasks } from "../teams";
import { addCrowdedTask, CROWDED_TITLE } from "./crowded-task";
import { walk } from "./walk";

/** A screen for each line, with a text that shows when it has loaded. */
const VIEWS = [
  { name: "tasks", route: "/home/tasks", shows: CROWDED_TITLE },
  { name: "tasks-board", route: "/home/tasks?view=board", shows: "Pick the next book for the reading circle" },
  { name: "tasks-table", route: "/home/tasks?view=table", shows: "Priority" },
  { name: "tasks-timeline", route: "/home/tasks?view=timeline", shows: "Unscheduled" },
  { name: "categories", route: "/home/tasks?categories=1", shows: "Manage categories" },
];

walk("views", async ({ page, picture }) => {
  // The first view waits for this task's title, so the task must exist before the loop starts.
  await addCrowdedTask(page);
  for (const { name, route, shows } of VIEWS) {
    await showRoute(page, route);
    await page.getByText(shows).first().waitFor();
    // The pointer is parked in the corner, so that no row or card is pictured in its hover state.
    await page.mouse.move(0, 0);
    await picture(name);
  }
});

walk("arranging", async ({ page, picture }) => {
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  await addCrowdedTask(page);
  await groupTasksBy(page, "Category");
  await press("Display");
  await picture("tasks-display");
  await page.keyboard.press("Escape");

  await groupTasksBy(page, "Priority");
  await taskElement(page, A_TASK).click({ button: "right" });
  await picture("tasks-menu");
  await page.keyboard.press("Escape");
  // A click with Control selects the task instead of opening it, which brings up the actions for a
  // selection used next.
  await taskElement(page, A_TASK).click({ modifiers: ["Control"] });
  await press("Due date…");
  await page.getByRole("menuitem", { name: "Pick date…" }).click();
  await picture("tasks-bulk");
  await page.keyboard.press("Escape");
  // The selection is dropped, so that the filter starts from an ordinary list.
  await press("Clear");

  await press("Filter");
  await press("#permits");
  await press("#city");
  await picture("tasks-filter");
  await page.keyboard.press("Escape");
  // The keys go to the page and not to a located field, so the filter menu must be closed first.
  // The tag filters stay on, and the text narrows the list to nothing.
  await page.keyboard.type("/nothing");
  await page.getByText("No tasks match your filters").waitFor();
  await picture("tasks-no-match");
});

walk(
  "without tasks",
  async ({ page, desk, picture }) => {
    const request = "GET /teams/:teamId/tasks";
    // A minute is far longer than the picture needs, so the skeleton cannot give way to tasks in
    // the meantime.
    await desk.service.interfere({ request, delayMs: 60_000, times: 9 });
    await showTeamTasks(page, "Workshop");
    await page.locator("#main-content .skeleton").first().waitFor();
    await picture("tasks-loading");

    await desk.service.letBe();
    // The delay is lifted before the failure is set, or the error could be a minute in coming.
    // Another team's list is then opened, which makes a fresh request.
    await desk.service.interfere({ request, failure: failures.unavailable, times: 9 });
    await showTeamTasks(page, "Front desk");
    await page.getByRole("alert").waitFor();
    await picture("tasks-error");

    await desk.service.letBe();
    await showRoute(page, "/home/tasks");
    // The list is read once and its tasks are then deleted one after another. Only personal tasks
    // are asked for, so those of the teams stay. The open page has to notice the deletions by
    // itself.
    await page.evaluate(async () => {
      for (const { id } of (await window.tasks.list({ lifeContext: "personal" })).tasks) {
        await window.tasks.delete(id);
      }
    });
    await page.getByText("Create your first task").waitFor();
    await picture("tasks-empty");
  },
  { expectedErrors: /DATABASE_UNAVAILABLE/ },
);

walk("team views", async ({ page, picture }) => {
  const route = await showTeamTasks(page, "Spring launch");
  await page.getByText("Brief the weekend helpers").waitFor();
  await picture("team-tasks");
  await page.getByRole("button", { name: "List", exact: true }).click();
  await groupTasksBy(page, "Assignee");
  await picture("team-list");
  // The view is added with "&" because the route returned for the team already carries a query.
  await showRoute(page, `${route}&view=table`);
  await page.getByText("Owner").waitFor();
  await picture("team-table");
  await showRoute(page, `${route}&view=gantt`);
  await page.getByText("Critical path").waitFor();
  await picture("team-gantt");
});
