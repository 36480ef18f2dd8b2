import { showRoute } from "../controls";
import { chooseInMenu, press, showTeamIntegration } from "../integration-steps";
import { walk } from "./walk";

walk("personal integrations", async ({ page, picture }) => {
  await showRoute(page, "/home/settings?panel=integrations");
  await page.getByText("Connected as @maja").waitFor();
  await picture("integrations-personal");
  await press(page, "Manage Calendars");
  await press(page, "Choose calendars for maja@harbourcycles.com");
  await page.getByRole("switch").first().waitFor();
  await picture("integrations-calendars");
  await showRoute(page, "/home/settings?panel=integrations&integration=figma");
  await page.getByLabel("Figma team or project link").fill("figma.com/files/project/4711");
  await picture("integrations-figma");
  await showRoute(page, "/home/settings?panel=connected-apps");
  await page.getByRole("button", { name: "4 permissions" }).last().click();
  await picture("connected-apps");
});

walk("team integrations", async ({ page, picture }) => {
  await showTeamIntegration(page, "Spring launch");
  await page.getByText("Zap failing").waitFor();
  await picture("integrations");
  const shownText = {
    cloud: "Account mode",
    github: "Repository access",
    figma: "Figma team or project link",
    zapier: "Zaps used",
    slack: "#opening-weekend",
    discord: "Webhook invalid",
  };
  for (const [integration, text] of Object.entries(shownText)) {
    await showTeamIntegration(page, "Spring launch", integration);
    await page.getByText(text).waitFor();
    await picture(`integration-${integration}`);
  }
  await chooseInMenu(page, "Discord channel actions for Test riders", "Replace webhook");
  await page.getByText("Where do I find this?").click();
  await picture("integration-discord-replace");
  await press(page, "Cancel");
  await showTeamIntegration(page, "Spring launch", "slack");
  await press(page, "Add Slack channel");
  await page.getByRole("combobox", { name: "Slack channel" }).click();
  await page.getByRole("option", { name: /#workshop/ }).click();
  await picture("integration-slack-add");
});

walk("work tools", async ({ page, picture }) => {
  await showTeamIntegration(page, "Spring launch", "notion");
  await page.getByText("Sync is paused").waitFor();
  await picture("integration-notion");
  await chooseInMenu(page, "Actions for Press contacts", "Edit mapping and rules");
  await page.getByText("Notion property", { exact: true }).waitFor();
  await picture("integration-notion-edit");
  await press(page, "Cancel");
  await press(page, "Add database");
  await page.getByText("Opening weekend").click();
  await picture("integration-notion-add");
  await press(page, "Continue");
  await page.getByText("Notion property", { exact: true }).waitFor();
  await press(page, "Continue");
  await picture("integration-notion-rules");
  await page.getByRole("dialog").getByRole("button", { name: "Add database" }).click();
  await press(page, "Skip import");
});

walk("a conflict", async ({ page, picture }) => {
  await showTeamIntegration(page, "Workshop", "trello");
  await press(page, "Resolve conflicts for Workshop repairs");
  await page.getByRole("button", { name: "Keep Trello" }).waitFor();
  await picture("integration-trello-conflict");
});
