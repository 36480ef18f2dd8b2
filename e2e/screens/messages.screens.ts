import { failures } from "../../local-service/controls";
import { CREATE_MESSAGE, chooseForMessage, composerOf, messageWith, sendMessage, showChannel } from "../channels";
import { walk } from "./walk";

walk("messages", async ({ page, desk, picture }) => {
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  await showChannel(page, "launch-plan");
  await chooseForMessage(page, "overflow", "Mark unread");
  await composerOf(page).fill("Yes, the back room is empty until May.");
  await messageWith(page, "walk over").hover();
  await picture("channel");

  await desk.service.interfere({ request: CREATE_MESSAGE, failure: failures.unavailable });
  await sendMessage(page, "See you at the quay.");
  await page.getByRole("button", { name: "Retry" }).waitFor();
  await chooseForMessage(page, "Perfect", "Edit message");
  await chooseForMessage(page, "overflow", "Reply");
  await composerOf(page).fill("The back room is **empty** until `May`.");
  await page.getByText("Preview", { exact: true }).waitFor();
  await picture("channel-writing");
  await press("Retry");
  await composerOf(page).fill("");
  await press("Add emoji");
  await page.getByRole("gridcell").first().waitFor();
  await picture("channel-emoji");
  await page.keyboard.press("Escape");

  await showChannel(page, "general");
  await messageWith(page, "my treat").waitFor();
  await picture("channel-attachments");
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

  const { teamId } = await showChannel(page, "workshop-floor");
  await page.getByText("Welcome to").waitFor();
  await picture("channel-empty");

  // The default channel can't be deleted.
  const { channels } = await page.evaluate((id) => window.teams.listChannels(id), teamId);
  for (const { id } of channels) {
    await desk.service.change({ collection: "channels", id, changes: { kind: "voice" } });
  }
  await page.getByText("No channels yet").waitFor();
  await picture("channel-none");
  await press("Create text channel");
  await press("Set permissions");
  await page.getByRole("group", { name: "Send messages access" }).getByRole("button", { name: "Deny" }).click();
  await picture("channel-editor");
});
