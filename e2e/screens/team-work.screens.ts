import { showTeamSection } from "../teams";
import { walk } from "./walk";

walk("team work", async ({ page, picture }) => {
  await showTeamSection(page, "Spring launch", "notes");
  const body = page.getByRole("textbox", { name: "Team note body" });
  await body.waitFor();
  await picture("team-notes");
  await page.getByRole("button", { name: "Sharing: Whole team" }).click();
  await page.getByText("Everyone on the team can see this note.").waitFor();
  await picture("team-notes-sharing");
  await page.keyboard.press("Escape");

  await showTeamSection(page, "Spring launch", "recurring");
  await page.getByText("Update the launch plan").waitFor();
  await picture("team-recurring");
  await showTeamSection(page, "Spring launch", "templates");
  await page.getByText("Pop-up stand").waitFor();
  await picture("team-templates");

  await showTeamSection(page, "Front desk", "notes");
  await page.getByText("No shared notes yet").waitFor();
  await picture("team-notes-none");
});
