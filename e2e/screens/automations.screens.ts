/*
 * Photographs the automation editor in one continuous walk: an existing rule that grows action by
 * action, a second one for filters and history, and then the recipes for a new one. Changes pile
 * up within a rule, so each picture also contains the steps before it.
 */
import { openRow, pick, showAutomations } from "../automation-steps";
import { button } from "../controls";
import { walk } from "./walk";

walk("automations", async ({ page, picture }) => {
  await showAutomations(page);
  await page.getByText("(#warranty)").waitFor();
  await picture("automations");
  await openRow(page, "Tell whoever asked when a task is done");
  await button(page, "Change: the task creator").click();
  await button(page, "Test with a recent task").click();
  await page.getByRole("region", { name: "Test result" }).waitFor();
  await picture("automation");
  await pick(page, "Add another action", "Post in a channel");
  // Saving comes before the new message has any text, so the picture that follows shows how the
  // editor answers an incomplete action.
  await button(page, "Save changes").click();
  // Typed key by key, unlike fill, so that the field sees each keystroke up to the unfinished
  // mention.
  await page.getByRole("textbox", { name: "Message" }).pressSequentially("Thanks @ma");
  await picture("automation-issue");
  await pick(page, "Add another action", "Send to Discord");
  await page.getByRole("button", { name: /^Channel:/ }).click();
  await picture("automation-discord");
  await page.keyboard.press("Escape");
  await pick(page, "Add another action", "Create a task");
  await pick(page, /^Assign to:/, "Take turns");
  await pick(page, "Add person to the rotation", "Jonas");
  await picture("automation-new-task");

  // Going back to the list leaves the first rule behind before another is opened.
  await showAutomations(page);
  await openRow(page, "Share out warranty claims");
  await button(page, "Change: Done").click();
  await pick(page, "Add a filter", "Due date");
  await picture("automation-filters");
  await page.getByRole("button", { name: "History" }).click();
  await picture("automation-history");

  await showAutomations(page, "/new");
  await page.getByText("What do you want to automate?").waitFor();
  await picture("automation-recipes");
  await openRow(page, "Monday project updates");
  await picture("automation-schedule");
  await button(page, "Change").click();
  await picture("automation-triggers");
});
