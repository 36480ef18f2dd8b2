import { teamDetailHref } from "@shared/links/routes";
import { failures } from "../../local-service/controls";
import { drawStripes } from "../../local-service/seeds/drawn-picture";
import {
  CREATE_MESSAGE,
  chooseForMessage,
  composerOf,
  messageWith,
  scrollerOf,
  sendMessage,
  showChannel,
} from "../channels";
import { showRoute } from "../controls";
import { type Walk, walk } from "./walk";

const pressIn =
  ({ page }: Walk) =>
  (name: string) =>
    page.getByRole("button", { name, exact: true }).click();

walk("messages", async (given) => {
  const { page, desk, picture } = given;
  const press = pressIn(given);
  await showChannel(page, "launch-plan");
  await chooseForMessage(page, "overflow", "Mark unread");
  await composerOf(page).fill("Yes, the back room is empty until May.");
  await messageWith(page, "walk over").hover();
  await picture("channel");
  await messageWith(page, "four of the five").click({ button: "right" });
  await page.getByRole("menuitem", { name: "View reactions" }).waitFor();
  await picture("channel-menu");
  await page.getByRole("menuitem", { name: "View reactions" }).click();
  await page.getByRole("dialog", { name: "Reactions" }).waitFor();
  await picture("channel-reactions");
  await page.keyboard.press("Escape");

  await desk.service.interfere({ request: CREATE_MESSAGE, failure: failures.unavailable });
  await sendMessage(page, "See you at the quay.");
  await page.getByRole("button", { name: "Retry" }).waitFor();
  await chooseForMessage(page, "Perfect", "Edit message");
  await chooseForMessage(page, "overflow", "Reply");
  await composerOf(page).fill("The back room is **empty** until `May`.");
  await page.getByText("Preview", { exact: true }).waitFor();
  await picture("channel-writing");
  await press("Retry");
  await page.getByRole("button", { name: "Retry" }).waitFor({ state: "detached" });
  await composerOf(page).fill("");
  await press("Add emoji");
  await page.getByRole("gridcell").first().waitFor();
  await picture("channel-emoji");
  await page.keyboard.press("Escape");

  await page.setInputFiles(".composer input[type=file]", [
    { name: "The quay at seven in the morning.png", mimeType: "image/png", buffer: Buffer.from(drawStripes(480, 320)) },
    { name: "permit.pdf", mimeType: "application/pdf", buffer: Buffer.from("%PDF") },
  ]);
  await press("Link cloud file");
  await page.getByRole("menuitem", { name: "Google Drive" }).click();
  await page.getByText("Dock permit, Fish Market.pdf").click();
  await press("Attach 1 file");
  await page.getByRole("button", { name: "Remove Dock permit, Fish Market.pdf" }).waitFor();
  await composerOf(page).pressSequentially("Here they are, @jo");
  await page.getByRole("option").first().waitFor();
  await picture("channel-attaching");
});

walk("channels", async (given) => {
  const { page, desk, reload, picture } = given;
  const press = pressIn(given);
  const { teamId } = await showChannel(page, "general");
  await messageWith(page, "my treat").waitFor();
  await picture("channel-attachments");
  await press("Open preview of dock-paint.png");
  await page.getByRole("dialog").getByRole("img", { name: "dock-paint.png" }).waitFor();
  await picture("channel-preview");
  await page.keyboard.press("Escape");
  await press("Channel details");
  await page.getByRole("button", { name: /The rate/ }).click();
  await page.locator(".hljs-keyword").waitFor();
  await picture("channel-details");
  await press("View all");
  await picture("channel-pinned");
  await page.keyboard.press("Escape");
  await press("Search in channel");
  await page.getByLabel("Search messages in channel").fill("dock");
  await page.getByRole("option").first().waitFor();
  await picture("channel-search");
  await press("Close search");
  await scrollerOf(page).hover();
  await page.mouse.wheel(0, -150);
  await picture("channel-forms");

  await showChannel(page, "workshop-floor");
  await page.getByText("Welcome to").waitFor();
  await picture("channel-empty");

  const { members } = await page.evaluate((id) => window.teams.listMembers(id), teamId);
  const setOwnRole = (role: string) =>
    desk.service.change({
      collection: "teams",
      id: teamId,
      changes: { members: members.map((one) => (one.user?.username === "maja" ? { ...one, role } : one)) },
    });
  await setOwnRole("member");
  await reload();
  await showChannel(page, "announcements");
  await page.getByRole("textbox", { name: /^Only admins/ }).waitFor();
  await picture("channel-read-only");
  await setOwnRole("owner");
  await reload();

  // The default channel can't be deleted, so this empties the list by making every channel a voice channel. The address must
  // not name one, because its chat would open.
  await showRoute(page, "/home");
  const { channels } = await page.evaluate((id) => window.teams.listChannels(id), teamId);
  for (const { id } of channels) {
    await desk.service.change({ collection: "channels", id, changes: { kind: "voice" } });
  }
  await reload();
  await showRoute(page, teamDetailHref(teamId, { tab: "messages" }));
  await page.getByText("No channels yet").waitFor();
  await picture("channel-none");
  await press("Create text channel");
  await press("Set permissions");
  await page.getByRole("group", { name: "Send messages access" }).getByRole("button", { name: "Deny" }).click();
  await picture("channel-editor");
});
