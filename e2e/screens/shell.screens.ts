/*
 * Pictures what surrounds the daily work: the main pages, the sidebar, several accounts, the
 * archive, a crashed page and the departments. Some walks only navigate and wait; others first
 * bend the service or the page's scripts to reach loading, refused or broken states. Such a
 * disturbance is set up just before the step it should hit, and is lifted with `letBe` where the
 * walk must go on normally. Walks that provoke errors name them in `expectedErrors`.
 */
import { expect } from "vitest";
import { failures } from "../../local-service/controls";
import { chooseInUserMenu } from "../client";
import { showRoute } from "../controls";
import { findTeamId } from "../teams";
import { walk } from "./walk";

/**
 * At 46 characters this is long enough to show how the sidebar treats a name that needs room.
 */
const LONG_NAME = "Preparations for the autumn fair in Kungsbacka";

walk("pages", async ({ page, picture }) => {
  const team = `/home/teams/${await findTeamId(page, "Spring launch")}`;
  // Each row pairs a route with a text that appears there, so one loop can wait for very different
  // pages.
  const pages = [
    { name: "not-found", route: "/home/xyz", shows: "This page doesn't exist" },
    { name: "team", route: team, shows: "launch-plan" },
    { name: "settings", route: "/home/settings", shows: "Back to app" },
    { name: "company", route: `/company/${await findTeamId(page, "Harbour Cycles")}`, shows: "Marketing" },
    { name: "team-settings", route: `${team}?settings=general&expanded=1`, shows: "General" },
  ];
  for (const { name, route, shows } of pages) {
    await showRoute(page, route);
    // The text may also stand in a hidden element. Without the filter, `first` could pick that one
    // and wait for it in vain.
    await page.getByText(shows).filter({ visible: true }).first().waitFor();
    await picture(name);
  }
});

walk("sidebar", async ({ page, picture }) => {
  const teamId = await findTeamId(page, "Spring launch");
  await page.evaluate(([id, name]) => window.teams.update(id, { name }), [teamId, LONG_NAME] as const);
  // A locator is looked up anew at each use, so it can be made before the team's row is in the
  // page.
  const team = page.getByRole("link", { name: LONG_NAME });
  // The list is folded at first. Unfolding it comes before any use of the team's link.
  await page.getByRole("button", { name: "Show 2 more" }).click();
  await team.scrollIntoViewIfNeeded();
  await team.click({ button: "right" });
  await picture("sidebar-team-menu");
  await page.keyboard.press("Escape");
  await team.click();
  await page.getByRole("button", { name: "Workspace:" }).click();
  await picture("switcher");
  // The letters go to whatever has the focus, so this relies on the switcher having taken it on
  // opening.
  await page.keyboard.type("zzz");
  await picture("switcher-no-match");
  await page.keyboard.press("Escape");
  // Hovering first puts the pointer on the edge, so that pressing grabs it. The move then pulls it
  // to `x`; the height of 300 does not matter for a sideways drag.
  const dragEdgeTo = async (x: number) => {
    await page.getByRole("separator", { name: "Resize sidebar" }).hover();
    await page.mouse.down();
    await page.mouse.move(x, 300);
    await page.mouse.up();
  };
  // The edge is pulled almost to the window's left border, and later far to the right at 600, to
  // picture both ends of its range.
  await dragEdgeTo(10);
  await picture("sidebar-narrow");
  await dragEdgeTo(600);
  await showRoute(page, "/home/tasks");
  await page.getByLabel("Task views").waitFor();
  await picture("sidebar-wide");
  await page.getByRole("searchbox").focus();
  await page.keyboard.type("book");
  await picture("bar-search");
});

walk("accounts", async ({ page, picture }) => {
  await chooseInUserMenu(page, "Add account");
  await page.getByText("Add another account").waitFor();
  await picture("add-account");
  await page.getByRole("button", { name: "Cancel adding account" }).click();
  // The accounts are added one at a time, and each must show its menu button before the next is
  // registered. The last one stays current, and being new it has the empty archive pictured below.
  // Its name of 27 characters also tries the width of the menu.
  for (const username of ["nora", "oskar", "pia", "maximiliane_von_rosenkrantz"]) {
    const user = { email: `${username}@harbourcycles.com`, username, password: "long enough" };
    await page.evaluate((user) => window.auth.register(user), user);
    await page.getByRole("button", { name: `Account menu for ${username}` }).waitFor();
  }
  await showRoute(page, "/home/archive");
  await page.locator(".archive .ui-empty").waitFor();
  await picture("archive-empty");
  await page.getByRole("button", { name: "Account menu" }).click();
  await picture("account-menu");
  // `exact` keeps this from matching a longer item that begins with the same words.
  await page.getByRole("menuitem", { name: "Sign out", exact: true }).click();
  await picture("sign-out");
});

walk("archive", async ({ page, picture }) => {
  await showRoute(page, "/home/archive");
  await page.getByText("Learn to sail").waitFor();
  await picture("archive");
  await page.getByRole("checkbox", { name: "Select Learn to sail" }).press("Space");
  await picture("archive-selected");
  await page.getByRole("toolbar").getByRole("button", { name: "Delete now" }).click();
  await picture("archive-delete");
});

walk(
  "archive out of reach",
  async ({ desk, page, picture }) => {
    // The delay of eight seconds leaves time to picture the skeleton before the failure arrives.
    // The high count keeps repeated requests failing too.
    await desk.service.interfere({ times: 100, delayMs: 8000, failure: failures.unavailable });
    await showRoute(page, "/home/archive");
    await page.locator(".archive .skeleton").first().waitFor();
    await picture("archive-loading");
    await page.locator(".archive [role=alert]").waitFor();
    await picture("archive-error");
  },
  { expectedErrors: /503|unavailable/i },
);

walk(
  "crash",
  async ({ page, picture, reload }) => {
    // The archive page's script is replaced by one that throws as it loads, so the crash happens
    // on opening that page and not before. The route must be in place before the reload fetches
    // any scripts.
    await page.route("**/archive-page*.js", (route) =>
      route.fulfill({ contentType: "text/javascript", body: "throw new Error('Provoked')" }),
    );
    // The page's code is already loaded if the pointer has rested on its link.
    await reload();
    await showRoute(page, "/home/archive");
    await page.getByRole("button", { name: "Reload" }).waitFor();
    await picture("crash");
  },
  { expectedErrors: /Provoked/ },
);

walk("departments", async ({ desk, page, picture }) => {
  await showRoute(page, `/company/${await findTeamId(page, "Harbour Cycles")}`);
  // Both actions start from the same context menu, which closes after a choice and so is opened
  // afresh each time.
  const choose = async (name: string) => {
    await page.getByRole("link", { name: "Marketing" }).click({ button: "right" });
    await page.getByRole("menuitem", { name }).click();
  };
  await choose("Rename");
  await picture("department-rename");
  await page.keyboard.press("Escape");
  await choose("Delete department");
  // The refusal is set up with the dialog already open, so that it meets the deletion and not the
  // loading of the page.
  await desk.service.interfere({ times: 10, failure: { status: 403, code: "FORBIDDEN" } });
  await page.getByRole("button", { name: "Delete department" }).click();
  await page.locator(".ui-alert, .ui-toast").first().waitFor();
  await picture("department-delete-refused");
});

walk("full archive", async ({ desk, page, picture }) => {
  // An archive date makes these archived tasks from the start. With 120 of them the list is far
  // longer than the window.
  await desk.service.addTasks({ email: desk.user.email, count: 120, record: { archivedAt: new Date().toISOString() } });
  // Only the goals are refused. The tasks still arrive, which gives a partly filled archive
  // instead of a failed one.
  await desk.service.interfere({ request: "GET /goals", times: 10, failure: { status: 403, code: "FORBIDDEN" } });
  await showRoute(page, "/home/archive");
  await page.getByText("could not be loaded").waitFor();
  await picture("archive-incomplete");
  // This must come before the new attempt, which would otherwise run into what is left of the ten
  // refusals.
  await desk.service.letBe();
  await page.getByRole("button", { name: "Try again" }).click();
  // Only visible rows are in the page, so this scrolls until the goal's row is drawn.
  const goal = page.getByRole("checkbox", { name: "Select Learn to sail" });
  // Each try scrolls to the last checkbox drawn so far, which makes further rows appear, and then
  // counts the goal. The count is 0 until its row is drawn, then 1.
  await expect
    .poll(async () => {
      await page.getByRole("checkbox").last().scrollIntoViewIfNeeded();
      return goal.count();
    })
    .toBe(1);
  await goal.click();
  await picture("archive-scrolled");
  await page.getByRole("searchbox").focus();
  await page.keyboard.type("zzz");
  // Tab takes the focus out of the search field before the picture.
  await page.keyboard.press("Tab");
  await picture("archive-no-match");
});
