/*
 * Measures two pages under load: the list of 300 projects, and one team project with 2,000 added
 * tasks and 200 dependencies. Each test adds its records through the service, waits until the page
 * shows something worked out from them, and then repeats its steps. The second test also checks
 * that the client asks for dependencies 50 times at opening and not again when the views change.
 * Steps rely on the view that the one before left open, so their order matters.
 */
import { projectListHref } from "@shared/links/routes";
import { expect, it } from "vitest";
import { type Desk, openDesk } from "../client";
import { showRoute } from "../controls";
import { findTeamProject, showProject, showProjectView } from "../projects";
import { repeat, report, restMs, scroll } from "./step-report";
import { aimAt, middleOf } from "./task-steps";

it("works among 300 projects over 5,000 tasks", async () => {
  const desk = await openDesk();
  const { email } = desk.user;
  const record = { title: "Project {n}", color: "#6366f1", lifeContext: "personal", status: "active" };
  const { ids } = await desk.service.addMany({ collection: "projects", email, count: 300, record });
  for (const [index, projectId] of ids.entries()) {
    // 200 projects with 17 tasks and 100 with 16 make 3,400 + 1,600 = 5,000.
    await desk.service.addTasks({ email, count: index < 200 ? 17 : 16, record: { projectId } });
  }
  const { page } = await desk.startAs("maja");
  await showRoute(page, projectListHref());
  // Only the first 200 projects got 17 tasks, so such a row appears once the tasks are counted,
  // not just when the projects are read.
  await page
    .locator(".project-row", { hasText: /Project 2.*of 17/ })
    .first()
    .waitFor();

  await report("300 projects over 5,000 tasks", page, async (measure) => {
    const link = (route: string) => page.locator(`nav a[href="#${route}"]`);
    await repeat(async () => {
      await link("/home/notes").click();
      await page.locator(".project-table").waitFor({ state: "detached" });
      await measure("open the list", { act: await aimAt(link(projectListHref())), shows: ".project-row", restMs });
    });
    await page.getByLabel("Search projects").focus();
    // Even rounds type a 1 and odd ones delete it, so the search switches between two results and
    // its text doesn't grow.
    await repeat((round) =>
      measure("search", {
        act: () => page.keyboard.press(round % 2 ? "Backspace" : "1"),
        shows: ".page-head > .meta",
        restMs,
      }),
    );
    await scroll(page, measure, "scroll the list", ".project-row");
  });
});

/** Adds dependencies between the first 50 tasks, because the client only asks for the dependencies of those. */
async function addLinks(desk: Desk, teamId: string, taskIds: readonly string[], count: number) {
  for (let index = 0; index < count; index += 1) {
    // Links each of 40 tasks to the next one, then each to the second after it, and so on. Link 85
    // goes from 5 to 5 + 1 + 2 = 8, and the last of 200 from 39 to 44, still within the first 50.
    // No pair comes twice, and no circle arises, because the successor stands later in the list.
    const from = index % 40;
    const record = {
      predecessorId: taskIds[from],
      successorId: taskIds[from + 1 + Math.floor(index / 40)],
      type: "finish_to_start",
      lagDays: 0,
    };
    await desk.service.add({ collection: "task-dependencies", email: desk.user.email, teamId, record });
  }
}

it("works in a team's project of 2,000 tasks and 200 links", async () => {
  const desk = await openDesk();
  const { email } = desk.user;
  const { page } = await desk.startSignedIn();
  const project = await findTeamProject(page, "Kiosk budget");
  const teamId = project.teamId ?? "";
  await desk.service.addTasks({
    email,
    count: 2000,
    teamId,
    lifeContext: "business",
    record: { projectId: project.id },
  });
  const { tasks } = await page.evaluate((id) => window.tasks.listByTeam(id, { lifeContext: "business" }), teamId);
  const dated = tasks.filter(({ projectId, dueDate }) => projectId === project.id && dueDate).map(({ id }) => id);
  await addLinks(desk, teamId, dated, 200);
  const linkRequests = async () =>
    (await desk.service.requests()).filter(({ path }) => path.endsWith("/dependencies")).length;

  await showProject(page, project, "timeline");
  await page.getByText("date conflicts").waitFor();
  const atOpening = await linkRequests();
  const VIEWS = { 1: ".project__progress", 2: ".tm-row", 3: ".tm-card", 5: ".project-updates", 4: ".pj-tl__bar" };
  // The timeline comes last, because the scrolling and dragging below need it open.
  const order = [1, 2, 3, 5, 4] as const;
  for (const key of order) {
    await page.keyboard.press(String(key));
    await page.locator(VIEWS[key]).first().waitFor();
  }
  const names = { 1: "overview", 2: "tasks", 3: "board", 4: "timeline", 5: "updates" };

  await report("A project of 2,000 tasks and 200 links", page, async (measure) => {
    await repeat(async () => {
      for (const key of order) {
        await measure(`show the ${names[key]}`, {
          act: () => page.keyboard.press(String(key)),
          shows: VIEWS[key],
          restMs,
        });
      }
    });
    expect([atOpening, await linkRequests()]).toEqual([50, 50]);
    await scroll(page, measure, "scroll the timeline", ".day-chart__row");

    const { x, y } = await middleOf(page.locator(".pj-tl__bar").first());
    await page.mouse.move(x, y);
    await page.mouse.down();
    // The button stays down throughout, and the pointer alternates between 60 pixels to the right
    // and its start, so each round is a real movement.
    await repeat((round) =>
      measure("drag a bar", { act: () => page.mouse.move(x + (round % 2 ? 0 : 60), y), shows: "[data-drag]", restMs }),
    );
    await page.mouse.up();

    // A locator looks for its element only when it is used, so this can stand before the view is
    // shown.
    const add = page.getByRole("region", { name: "Dependencies" }).getByRole("button", { name: "Add" });
    await showProjectView(page, "Tasks");
    await add.hover();
    await repeat(async () => {
      await measure('open "Add dependency"', { act: await aimAt(add), shows: '[role="menuitem"]', restMs });
      await page.keyboard.press("Escape");
      await page.getByRole("menu").waitFor({ state: "detached" });
    });
  });
});
