import { showRoute } from "../controls";
import { noteBody, noteRow, openNote, showNotes, typeAtEnd } from "../note-steps";
import { walk } from "./walk";

walk("notes", async ({ desk, page, picture }) => {
  await desk.service.interfere({ request: "GET /notes", held: true });
  await showRoute(page, "/home/notes");
  await page.locator(".notes-content .notes-skeleton__body").waitFor();
  await picture("notes-loading");
  await desk.service.release();
  await showNotes(page);
  await openNote(page, "Treasure hunt");
  await page.getByText("clues.txt").waitFor();
  await picture("notes-attachments");
  await noteBody(page).getByText("@priya").click();
  await page.getByText("Know them from").waitFor();
  await picture("notes-mention-card");
  await page.keyboard.press("Escape");

  await page.getByRole("button", { name: "New note" }).click();
  await picture("notes-draft");
  await typeAtEnd(page, "Ask @");
  await page.getByRole("listbox").waitFor();
  await picture("notes-mention-list");
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "Link", exact: true }).click();
  await picture("notes-link-dialog");
  await page.keyboard.press("Escape");

  await noteRow(page, "Elsa’s birthday").click({ modifiers: ["Control"] });
  await noteRow(page, "Week at the cabin").click({ modifiers: ["Shift"] });
  await picture("notes-selection");

  await page.evaluate(async () => {
    for (const { id } of (await window.notes.list({ lifeContext: "personal" })).notes) {
      await window.notes.delete(id);
    }
  });
  await page.reload();
  await page.getByText("No notes yet").waitFor();
  await picture("notes-none");

  await page
    .getByRole("button", { name: /Personal/ })
    .first()
    .click();
  await page.getByRole("menu").getByText("Business").click();
  await showNotes(page);
  await picture("notes");
});
