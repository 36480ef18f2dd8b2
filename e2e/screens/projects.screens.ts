/*
 * Takes the project screens from the list down to a single project. The first walk creates a
 * project, then visits a team's list, an archived project and one that does not exist. The second
 * opens a team project, goes through its dialogs and views, and ends with a measurement instead of
 * a picture. Dialogs are closed by Escape or Cancel before the next step, since what stays open
 * would cover the controls that follow.
 */
import { projectListHref } from "@shared/links/routes";
import { expect } from "vitest";
import { showRoute } from "../controls";
import { chooseProjectAction, findTeamProject, OPENING, showProject, showProjectView } from "../projects";
import { walk } from "./walk";

walk("project lists", async ({ page, picture }) => {
  // Without `exact`, a short name such as "Open" would also match any longer button name that
  // contains it.
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  await showRoute(page, projectListHref());
  await page.getByText("Week at the cabin").waitFor();
  await picture("projects");
  await press("New project");
  await page.getByPlaceholder("Project name").fill("Garden");
  // This button, named after the current colour, leads to the colour choices. The picture is taken
  // before Green is picked from them.
  await press("Indigo");
  await picture("project-create");
  await page.getByRole("menuitemradio", { name: "Green" }).click();
  await press("Create project");
  await press("Open");
  await page.getByText("No tasks in this project").waitFor();
  // Creating the project leaves a toast, which must be gone or it would be in the picture.
  await page.locator(".ui-toast").waitFor({ state: "detached" });
  await picture("project-empty");

  // The team's id is read from one of its projects, and the same helper for the href then gives
  // the list of that team.
  await showRoute(page, projectListHref((await findTeamProject(page)).teamId));
  await page.getByText("Kiosk budget").waitFor();
  await picture("team-projects");
  await press("Archived");
  await page.getByText("Winter pop-up").click();
  await page.getByText("Read only").waitFor();
  await picture("project-archived");
  // A fresh random id belongs to no project, so the route is well formed but leads nowhere.
  await showRoute(page, `${projectListHref()}/${crypto.randomUUID()}`);
  await page.getByText("Project not found").waitFor();
  await picture("project-missing");
});

walk("a project", async ({ page, picture }) => {
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  await showProject(page, await findTeamProject(page, OPENING));
  await page.getByText("All updates").waitFor();
  await picture("project");
  await press("Health: At risk");
  await picture("project-health");
  await page.keyboard.press("Escape");
  await press("Share");
  await picture("project-share");
  await page.keyboard.press("Escape");
  await chooseProjectAction(page, "Delete project…");
  await picture("project-delete");
  await press("Cancel");

  // Each view is paired with an element of its content, so an empty frame is not enough for a
  // picture. The name comes from the view: "Board" gives "project-board".
  for (const [view, shows] of [
    ["Tasks", ".tm-row"],
    ["Board", ".tm-card"],
    ["Timeline", ".pj-tl__arrow"],
  ] as const) {
    await showProjectView(page, view);
    // `attached` asks only for presence in the page. The default, `visible`, also wants a box with
    // a size, which a straight line in a drawing may lack.
    await page.locator(shows).first().waitFor({ state: "attached" });
    await picture(`project-${view.toLowerCase()}`);
  }
  // The loop ended on the timeline, so the conflict button is pressed there. Another order of
  // views would break this step.
  await press("1 date conflict");
  await page.getByRole("region", { name: "Dependencies" }).getByRole("button", { name: "Add" }).click();
  await picture("project-dependencies");
  await page.keyboard.press("Escape");

  await showProjectView(page, "Updates");
  await page.getByText("Draft", { exact: true }).waitFor();
  await picture("project-updates");
  await press("New update");
  await press("Fill in from tasks");
  await picture("project-composer");
  // 20,000 letters without a space offer no place to break between words, the hardest case for the
  // width of the layout.
  await page.getByLabel("Summary").fill("W".repeat(20_000));
  await press("Publish update");
  await page.locator(".project-update", { hasText: "WWW" }).waitFor();
  // The difference is how far the content sticks out sideways: 1300 wide in a box of 900 would
  // give 400. Zero means the long word was wrapped or clipped further in.
  expect(await page.locator(".project-updates").evaluate((view) => view.scrollWidth - view.clientWidth)).toBe(0);
});
