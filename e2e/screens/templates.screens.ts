import { button, showRoute } from "../controls";
import { chooseFor, menuItem } from "../library-steps";
import { findTeamId, showTeamSection } from "../teams";
import { deleteTemplate, ruleRow, showBusiness, templateCard } from "../template-steps";
import { walk } from "./walk";

walk("recurring tasks", async ({ page, picture }) => {
  await showRoute(page, "/home/recurring-tasks");
  await ruleRow(page, "Water the plants").hover();
  await picture("recurring");
  await button(page, "New recurring task").click();
  await button(page, /^Repeat:/).click();
  await picture("recurring-new");
  await menuItem(page, "Custom…").click();
  await picture("recurring-custom");
  await button(page, "Cancel").click();
  await chooseFor(ruleRow(page, "Water the plants"), "Delete recurring task");
  await picture("recurring-delete");
  await button(page, "Cancel").click();
  await showTeamSection(page, "Spring launch", "recurring");
  await ruleRow(page, "Update the launch plan").waitFor();
  await picture("team-recurring");
});

walk("templates", async ({ desk, page, picture }) => {
  await desk.service.interfere({ request: "GET /templates", held: true });
  await showRoute(page, "/home/templates");
  await page.getByLabel("Search templates").waitFor();
  await picture("templates-loading");
  await desk.service.release();
  await templateCard(page, "Balcony season").click();
  await picture("templates-apply-project");
  await button(page, "Cancel").click();
  await showBusiness(page);
  await templateCard(page, "Bike service").hover();
  await picture("templates");
  await button(page, /^Saved by you/).click();
  await page.getByLabel("Search templates").fill("nothing");
  await picture("templates-none-saved");
});

walk("team templates", async ({ page, picture }) => {
  await showRoute(page, `/home/teams/${await findTeamId(page, "Spring launch")}?settings=templates`);
  await templateCard(page, "Pop-up stand").waitFor();
  await picture("team-templates");
  await button(page, "Open as full page").click();
  await page.locator(".settings-pane").waitFor({ state: "detached" });
  await picture("team-templates-page");
  await templateCard(page, "New helper").click();
  await picture("team-templates-apply");
  await button(page, "Cancel").click();
  await deleteTemplate(page, "New helper");
  await picture("team-templates-delete");
});
