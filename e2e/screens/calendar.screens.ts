/*
 * Takes pictures of the calendar in three walks: tasks in the month, week and day modes, a month
 * with a plan, and events from outside calendars. Dates are counted from today as the page sees
 * it, so the walks do not depend on the day they run.
 */
import { chip, dayCell, dayFromToday, planMonth } from "../calendar-steps";
import { showRoute } from "../controls";
import { showTeamTasks } from "../teams";
import { walk } from "./walk";

walk("task calendar", async ({ page, picture }) => {
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  // Waits for an element that proves the view is drawn, then moves the pointer away so that no
  // hover style gets into the picture.
  const take = async (name: string, shows: string) => {
    await page.locator(shows).first().waitFor();
    await page.mouse.move(0, 0);
    await picture(name);
  };
  await showRoute(page, "/home/calendar");
  await take("calendar-month", ".cal--month .cal-event");
  await dayCell(page, await dayFromToday(page))
    .locator(".cal-day")
    .click();
  await take("calendar-day-popover", ".cal-task-row");
  await press("Display");
  await take("calendar-display", ".tasks-option");
  await press("Import calendar");
  await take("calendar-import", ".calendar-import__event");
  // The import dialog has to close before the mode buttons behind it can be pressed.
  await page.keyboard.press("Escape");
  await press("Week");
  await take("calendar-week", ".cal--week .cal-event");
  await press("Day");
  await take("calendar-day", ".cal--day .cal-event");

  // showTeamTasks returns a route that the view is appended to with an ampersand, so that route
  // must already carry a query.
  await showRoute(page, `${await showTeamTasks(page, "Spring launch")}&view=calendar`);
  await take("team-calendar", ".cal--month .cal-event");
});

walk("month plan", async ({ page, picture }) => {
  // The plan is made before the calendar opens, so the page has goals and tasks to show.
  await planMonth(page, { goals: 2, tasks: 2 });
  await showRoute(page, "/home/calendar");
  await page.getByLabel("Month note").fill("Get the last permit before Easter. Keep the Saturdays free for Elsa.");
  await page
    .getByRole("button", { name: /^Mark .* as done$/ })
    .first()
    .click();
  await page.mouse.move(0, 0);
  await picture("calendar-plan");
  await page.getByRole("button", { name: "Add priority" }).click();
  await picture("calendar-plan-add");
  await page.keyboard.press("Escape");
  await page.locator(".cal-cell--today .cal-event").first().click();
  await page.locator(".task-detail").waitFor();
  await picture("calendar-task");
});

walk("outside calendars", async ({ page, picture }) => {
  // Source falls back to google, so show("month", date) ends in &source=google, and the last call
  // below passes outlook instead.
  const show = (mode: string, date: string, source = "google") =>
    showRoute(page, `/home/calendar?mode=${mode}&date=${date}&source=${source}`);
  await show("month", await dayFromToday(page));
  await chip(page, "Helmet supplier").waitFor();
  await page.getByRole("button", { name: "Google Calendar options" }).click();
  await picture("calendar-google");
  await page.keyboard.press("Escape");

  // Four days ahead can fall in the next week, so the date picks the week that holds the event.
  await show("week", await dayFromToday(page, 4));
  await chip(page.locator(".cal--week"), "dry run").click();
  await picture("calendar-event");
  await show("day", await dayFromToday(page, 1));
  await page.getByRole("group", { name: "All-day events" }).waitFor();
  await picture("calendar-google-day");
  await show("month", await dayFromToday(page), "outlook");
  await page.getByText("No calendars selected").waitFor();
  await picture("calendar-outlook-empty");
});
