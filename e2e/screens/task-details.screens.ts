/*
 * Pictures a task from close by: its panel with attachments and comments, the links to outside
 * services, and the form for a new task. Two small helpers click buttons and menu items by name
 * and are shared by all three walks. The steps build on each other: a menu has to be open before
 * `choose` can pick from it, and an open picker or menu is closed with Escape before the next one
 * is used.
 */
import type { Page } from "playwright-core";
import { openTask, taskPane } from "../task-steps";
import { showTeamTasks } from "../teams";
import { addCrowdedTask, CROWDED_TITLE } from "./crowded-task";
import { walk } from "./walk";

/**
 * The same name can occur both in the page and in a dialog opened over it. The last match is the
 * later one in the document, where overlays usually stand.
 */
const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).last().click();
const choose = (page: Page, name: string) => page.getByRole("menuitem", { name }).click();

walk("panel", async ({ page, picture }) => {
  // The task is opened by its title, so it has to be added first.
  await addCrowdedTask(page);
  await openTask(page, CROWDED_TITLE);
  await picture("task-panel");
  await taskPane(page).getByLabel("Due date").click();
  await picture("task-due");
  await page.keyboard.press("Escape");

  // The browser draws the test picture itself: a rectangle of 1400 by 1000 on a canvas of 1600 by
  // 1200, leaving a margin of 100 on every side. The data URL holds the base64 text after its
  // comma, so the second part is the image.
  const drawing = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement("canvas"), { width: 1600, height: 1200 });
    canvas.getContext("2d")?.fillRect(100, 100, 1400, 1000);
    return canvas.toDataURL().split(",")[1] ?? "";
  });
  // Both files are given from memory in one call, so nothing is written to disk. The first takes
  // the crowded title as its name, to see how the list copes with it.
  await page.setInputFiles(".attachment-panel input[type=file]", [
    { name: `${CROWDED_TITLE}.txt`, mimeType: "text/plain", buffer: Buffer.from("Notes") },
    { name: "dock.png", mimeType: "image/png", buffer: Buffer.from(drawing, "base64") },
  ]);
  // The locator points at the image inside the button, so waiting for it proves that the thumbnail
  // is drawn, not just the row.
  const thumbnail = page.getByRole("button", { name: "Open dock.png" }).locator("img");
  await thumbnail.waitFor();
  // The letters are typed one by one, since suggestions react to typing. Filling the field would
  // set the text in a single step.
  await page.getByLabel("Comment", { exact: true }).pressSequentially("@jo");
  await page.getByRole("option").first().waitFor();
  await picture("task-panel-end");
  // The suggestions are closed first, as they could lie over the thumbnail clicked next.
  await page.keyboard.press("Escape");
  await thumbnail.click();
  // The image is looked for inside the dialog, because the thumbnail behind it could be taken for
  // it.
  await page.getByRole("dialog", { name: "dock.png" }).getByRole("img", { name: "dock.png" }).waitFor();
  await picture("attachment-preview");
  await page.keyboard.press("Escape");

  await press(page, "Task actions");
  await choose(page, "Save as template");
  await picture("task-template");
});

walk("links", async ({ page, picture }) => {
  // The title holds a curly apostrophe. A straight one would not match.
  await openTask(page, "Bake the cake for Elsa’s birthday");
  await press(page, "Add link");
  await choose(page, "Meeting");
  await page.getByRole("menuitem", { name: "Set a date and time" }).first().waitFor();
  await picture("meeting-menu");
  await choose(page, "Paste a link");
  // The address is given without its scheme, as people often paste it. The button for joining,
  // awaited below, shows that it was accepted and its service recognised.
  await page.getByLabel("Meeting link", { exact: true }).fill("meet.google.com/abc-defg-hij");
  await picture("meeting-dialog");
  await page.keyboard.press("Enter");
  await page.getByRole("button", { name: "Join Google Meet meeting" }).waitFor();
  await press(page, "Add link");
  await choose(page, "Figma");
  await page.getByRole("list", { name: "Figma files" }).waitFor();
  await picture("figma-picker");
  await page.keyboard.press("Escape");

  await showTeamTasks(page, "Spring launch");
  await openTask(page, "Test the rental app on the quay");
  // The linked items lie further down the panel and must be scrolled into view to be in the
  // picture.
  await page.getByText("No longer accessible").scrollIntoViewIfNeeded();
  await picture("github-links");
  await press(page, "Link issue or PR");
  // This button belongs to a list that has arrived, so it marks the end of loading.
  await page.getByRole("button", { name: "Load more" }).waitFor();
  await picture("github-picker");
  await page.keyboard.press("Escape");
  await press(page, "Link file");
  await choose(page, "Google Drive");
  await page.getByText("Dock permit, Fish Market.pdf").click();
  await picture("drive-picker");
});

walk("form", async ({ page, picture }) => {
  await press(page, "New task");
  // The title contains a day and a time, so the picture also shows what the form makes of them.
  await page.getByLabel("Title", { exact: true }).fill("Pay the rent tomorrow at 5pm");
  await picture("task-form");
  await press(page, "More fields");
  await press(page, "Weekly");
  await picture("task-form-more");
  await press(page, "Cancel");
  // Cancelling a form with content leads to a question, and only this answer gets rid of the draft
  // before the team's form is opened.
  await press(page, "Discard");

  await showTeamTasks(page, "Spring launch");
  await page.getByText("Brief the weekend helpers").waitFor();
  await press(page, "New task");
  await page.getByRole("combobox", { name: "Add people" }).click();
  // Any person will do, so the first one offered is taken.
  await page.getByRole("option").first().click();
  await picture("team-task-form");
});
