/*
 * Takes a team's file list through its menu, renaming, bulk deletion and uploading, and ends with
 * a team that has no files. The seeded files are left as they were, since renaming and deleting
 * are both cancelled. The upload is really carried out, but held back until its progress has been
 * pictured.
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { pickFile } from "../client";
import { press } from "../integration-steps";
import { showTeamSection } from "../teams";
import { walk } from "./walk";

walk("team files", async ({ desk, page, picture }) => {
  await showTeamSection(page, "Spring launch", "files");
  await page.getByText("opening-route.txt").waitFor();
  await press(page, "Actions for dock-signs-harbour-blue.png");
  await picture("team-files");
  await page.getByRole("menuitem", { name: "Rename" }).click();
  // The new name changes the ending from png to pdf, and the picture shows how the dialog answers.
  // The old name is put back before cancelling.
  await page.getByLabel("File name").fill("dock-signs.pdf");
  await picture("team-files-rename");
  await page.getByLabel("File name").fill("dock-signs-harbour-blue.png");
  await press(page, "Cancel");
  await press(page, "Link from…");
  await picture("team-files-link-from");
  await page.keyboard.press("Escape");

  for (const name of ["opening-route.txt", "Opening weekend budget.xlsx", "quay-kiosk-lease-signed.pdf"]) {
    await page.getByLabel(`Select ${name}`).click();
  }
  // The search is limited to the bar for the selection, so that no other Delete button can match.
  await page.locator(".ui-bulk").getByRole("button", { name: "Delete" }).click();
  await picture("team-files-delete");
  await press(page, "Cancel");
  await press(page, "Clear");

  // The hold must be in place before the files are picked, or these tiny uploads would be over
  // before the picture.
  await desk.service.interfere({ request: "POST /teams/:teamId/files", held: true });
  const paths = ["a.txt", "b.txt"].map((name) => join(desk.folder, name));
  for (const path of paths) {
    writeFileSync(path, "Along the quay");
  }
  await pickFile(page, ".team-files input[type=file]", ...paths);
  // With the answer held back, progress stops at 99%, a steady state to picture.
  await page.getByText("99%").waitFor();
  await picture("team-files-uploading");
  // Only now can the uploads finish. The wait that follows makes sure both are done before leaving
  // the page.
  await desk.service.release();
  await page.getByText("2 files uploaded").waitFor();

  await showTeamSection(page, "Front desk", "files");
  await page.getByText("Connect Dropbox").waitFor();
  await picture("team-files-empty");
});
