/*
 * Pictures how a team's people are managed: member menus, roles, guest access, ownership,
 * invitations and channels. The first walk opens each dialog from a member's context menu and
 * cancels it, so the members stay unchanged for the next one. The second moves between tabs by
 * route and opens the editors for roles and channels.
 */
import { button, showRoute } from "../controls";
import { findTeamId } from "../teams";
import { walk } from "./walk";

walk("team members", async ({ page, picture }) => {
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  // The context menu hangs on the member's name, so each action begins with a right click there
  // and then picks the item.
  async function choose(username: string, item: string) {
    await page.getByText(`@${username}`).click({ button: "right" });
    await page.getByRole("menuitem", { name: item }).click();
  }
  await showRoute(page, `/home/teams/${await findTeamId(page, "Spring launch")}?tab=members`);
  await page.getByText("Pending invitations").waitFor();
  // The two halves of `choose` are done by hand here, because the menu itself is pictured between
  // them.
  await page.getByText("@tomas").click({ button: "right" });
  await picture("members-menu");
  await page.getByRole("menuitem", { name: "Change roles" }).click();
  // The choice is made only to show the picker with a changed role; Cancel then drops it.
  await page.getByRole("radio", { name: "Admin" }).check();
  await picture("members-role-picker");
  await press("Cancel");
  await choose("aiko", "Manage guest access");
  await page.getByRole("list", { name: "Selected Tasks" }).waitFor();
  await picture("members-guest-access");
  await press("Cancel");
  await choose("maja", "Transfer ownership…");
  await page.getByRole("button", { name: "Jonas Weber" }).click();
  await picture("members-ownership");
  await press("Cancel");

  await showRoute(page, `/home/teams/${await findTeamId(page, "Front desk")}?tab=members`);
  await page.getByRole("group", { name: "Request from Jonas Weber" }).waitFor();
  await picture("members");
  await press("Invite people");
  await press("Copy");
  // The bold text appears in the share area after copying, so this waits until the link is there
  // to be pictured.
  await page.locator(".add-member__share b").waitFor();
  // The comma ends the first address, and "ai" begins a second entry that brings up suggestions.
  // Typing letter by letter lets the field handle each of these in turn.
  await page.getByLabel("Emails").pressSequentially("ana@example.com,ai");
  await page.getByRole("option").first().waitFor();
  await picture("invite-people");
  await page.keyboard.press("Enter");
  await page.getByLabel("Invite role").click();
  await page.getByRole("option", { name: "Guest" }).click();
  // The guest role brings further choices with it, and this one shows that the form has changed.
  await page.getByText("Add channel").waitFor();
  await picture("invite-guest");
});

walk("team roles and channels", async ({ page, picture }) => {
  const route = `/home/teams/${await findTeamId(page, "Spring launch")}`;
  await showRoute(page, `${route}?tab=roles&settings=roles`);
  await page.locator(".role-row").first().waitFor();
  await picture("roles-tab");
  await button(page, "Open as full page").click();
  // The page can hold several tables of rights, so waiting for the last one avoids a half-drawn
  // picture.
  await page.locator(".page .matrix").last().waitFor();
  await picture("roles");
  // Enter on the focused row opens the editor without leaving the pointer over it.
  await button(page, "Organiser").press("Enter");
  await picture("role-editor");
  // This right lies further down the editor, so scrolling to it brings the list of grants into the
  // second picture.
  await page.getByLabel("Use video access").scrollIntoViewIfNeeded();
  await picture("role-editor-grants");
  // The editor is closed without changes before the route moves on to the channels.
  await button(page, "Cancel").click();

  await showRoute(page, `${route}?tab=channels&settings=channels`);
  await page.getByText("Announcement channels").waitFor();
  await picture("team-channels");
  await button(page, "workshop-floor").press("Enter");
  await picture("team-channel-editor");
});
