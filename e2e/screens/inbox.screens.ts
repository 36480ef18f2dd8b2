import { inboxPreview, inboxRow, showInbox } from "../inbox-steps";
import { walk } from "./walk";

walk("inbox", async ({ page, picture }) => {
  await showInbox(page);
  await inboxRow(page, "Mechanics are booked").click();
  await inboxPreview(page).getByRole("article").first().waitFor();
  await picture("inbox");
  await inboxRow(page, "Signs for the five docks").click();
  await inboxPreview(page).getByRole("button", { name: "Approve" }).waitFor();
  await picture("inbox-action");
  await inboxRow(page, "Quay runners").click();
  await inboxRow(page, "Mechanics are booked").click({ modifiers: ["Control"] });
  await inboxRow(page, "dentist").click({ modifiers: ["Control"] });
  await picture("inbox-selection");

  await page.getByRole("button", { name: "More actions" }).click();
  await page.getByRole("menuitem", { name: "Clear all" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Clear all" }).click();
  await page.getByRole("alertdialog").waitFor({ state: "detached" });
  await picture("inbox-empty");
});
