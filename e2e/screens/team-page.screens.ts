import { showRoute } from "../controls";
import { findTeamId } from "../teams";
import { walk } from "./walk";

walk("team page", async ({ page, picture }) => {
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  const route = `/home/teams/${await findTeamId(page, "Spring launch")}`;
  await showRoute(page, route);
  await page.locator(".up-next").first().waitFor();
  await picture("team-overview");

  await showRoute(page, `${route}?settings=menu`);
  await page.getByText("Danger zone").waitFor();
  await picture("team-settings-menu");
  await press("General");
  await page.getByLabel("Who can join").click();
  await page.getByRole("option", { name: "Anyone, listed in Discover" }).click();
  await picture("team-settings-general");
  await press("Discard");
  await press("Open as full page");
  await page.locator(".page .team-general").waitFor();
  await picture("team-settings-general-page");

  await showRoute(page, `${route}?settings=leave`);
  await page.getByText("Delete Spring launch").waitFor();
  await picture("team-settings-leave");
  await press("Delete team");
  await picture("team-delete");
  await press("Cancel");

  const { teams } = await page.evaluate(() => window.teams.discover({ lifeContext: "business" }));
  await showRoute(page, `/home/teams/${teams[0]?.id}`);
  await page.getByText("Public team ·").waitFor();
  await picture("team-preview");
});
