import { button, showRoute } from "../controls";
import { chooseFor, habitRow, menuItem, splitRow } from "../library-steps";
import { showTeamSection } from "../teams";
import { walk } from "./walk";

walk("habits", async ({ page, picture }) => {
  await showRoute(page, "/home/habits");
  await habitRow(page, "Stretch before bed").hover();
  await picture("habits");
  await button(page, /^Habit history range/).click();
  await menuItem(page, "Last 30 days").click();
  await page.locator(".habit-cell--unknown").first().waitFor({ state: "detached" });
  await picture("habits-30-days");
  await button(page, "Go for a run").press("Enter");
  await button(page, /^Reminder/).click();
  await picture("habits-edit");
  await menuItem(page, "Custom time…").click();
  await picture("habits-edit-custom-time");
});

walk("routines", async ({ page, picture }) => {
  await showRoute(page, "/home/routines");
  await button(page, "Make the bed").click();
  await button(page, "Reset today").waitFor();
  await picture("routines");
  await button(page, /^Edit schedule/).click();
  await button(page, /^Schedule/).click();
  await menuItem(page, "Custom days…").click();
  await picture("routines-edit");
});

walk("goals", async ({ page, picture }) => {
  await showRoute(page, "/home/goals");
  await page.getByText("Run 8 km").hover();
  await picture("goals");
  await chooseFor(splitRow(page, "Run 10 km"), "Edit goal");
  await picture("goals-edit");
  await button(page, "Cancel").click();
  await button(page, "New goal").click();
  await button(page, "Milestones").click();
  await picture("goals-new");
  await page.keyboard.press("Escape");
  await button(page, "Cancel").click();
  await button(page, "Completed").click();
  await picture("goals-completed");
  await chooseFor(splitRow(page, "tomatoes"), "Delete goal");
  await picture("goals-delete");
  await button(page, "Delete").click();
  await page.getByText("No completed goals").waitFor();
  await picture("goals-none-completed");
});

walk("team library", async ({ desk, page, picture }) => {
  // The user's own habits are loaded at the start, so only a team's can be caught while loading.
  await desk.service.interfere({ request: "GET /teams/:teamId/habits", held: true });
  await showTeamSection(page, "Spring launch", "habits");
  await page.locator(".habit-cell--placeholder").first().waitFor();
  await picture("habits-loading");
  await desk.service.release();
  await habitRow(page, "Ride to work").waitFor();
  await picture("team-habits");
  await page.getByRole("link", { name: "Ride to work" }).click();
  await button(page, "Save changes").waitFor();
  await picture("team-habits-edit");
  await button(page, "Cancel").click();
  await showTeamSection(page, "Spring launch", "routines");
  await splitRow(page, "Open the workshop").click();
  await picture("team-routines");
  await showTeamSection(page, "Spring launch", "goals");
  await splitRow(page, "Sign two sponsors").click();
  await picture("team-goals");
});
