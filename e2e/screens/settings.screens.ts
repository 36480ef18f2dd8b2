/*
 * Goes through the settings panels in three walks: the account, help and the application.
 * `showPanel` opens a panel, then buttons and fields bring up its dialogs, refusals and empty
 * results for `picture`. Edits and dialogs are mostly dropped again with Discard or Cancel, so the
 * next panel opens from a known state. The second factor is the exception: it is really set up,
 * because the last account pictures depend on it.
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { generateSync } from "otplib";
import { drawStripes } from "../../local-service/seeds/drawn-picture";
import { pickFile } from "../client";
import { button } from "../controls";
import { reportCrash, showPanel } from "../settings";
import { walk } from "./walk";

walk("settings of the account", async ({ page, desk, picture }) => {
  const press = (name: string) => button(page, name).click();
  await showPanel(page, "profile");
  await page.getByText("Signed in with").waitFor();
  // This name belongs to someone else, so saving is refused and the edit stays unsaved. That is
  // why Discard follows the picture.
  await page.getByLabel("Username").fill("priya");
  await press("Save profile");
  await page.getByText("That username is already taken.").waitFor();
  await picture("settings-profile");
  await press("Discard");
  const photo = join(desk.folder, "harbour.png");
  // The photo is drawn when needed, 400 by 300, into the desk's own folder. It has to be on disk
  // before the file input is given its path.
  writeFileSync(photo, drawStripes(400, 300));
  await pickFile(page, "input[type=file]", photo);
  await page.getByText("Use this photo?").waitFor();
  await picture("settings-photo");
  await press("Cancel");

  await showPanel(page, "privacy");
  await page.getByText("Your data").waitFor();
  await picture("settings-privacy");
  await press("Delete account…");
  await picture("settings-delete-warning");
  await press("Continue");
  await page.getByLabel("Type DELETE to confirm").fill("delete");
  // The first dialog's question must have left, or the picture could show both steps at once.
  await page.getByText("Delete your account?").waitFor({ state: "detached" });
  await picture("settings-delete");
  // The account has to survive, as the security panel below is opened with it.
  await press("Cancel");

  await showPanel(page, "security");
  await press("Change password");
  await picture("settings-password");
  await press("Cancel");
  await press("Set up");
  await page.getByAltText("Authenticator setup QR code").waitFor();
  await picture("settings-authenticator");
  // The setup dialog shows its secret as text, and the current code is computed from that. The
  // code depends on the time, so it is made at the moment of use. All its digits go into the first
  // field in one go; the recovery codes appear only if they are accepted.
  await page.getByLabel("digit 1").fill(generateSync({ secret: await page.locator("code").innerText() }));
  await page.getByText("Save your recovery codes").waitFor();
  await page.locator(".ui-toast").waitFor({ state: "detached" });
  await picture("settings-recovery-codes");
  await page.keyboard.press("Escape");
  // The panel itself is pictured next, so the dialog with the recovery codes must be closed
  // completely.
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await picture("settings-security");
  // This button relies on the factor set up above. The picture shows what is asked before turning
  // it off, and the walk ends there.
  await press("Turn off");
  await picture("settings-step-up");
});

walk(
  "settings for help",
  async ({ page, picture }) => {
    await showPanel(page, "safety");
    await page.getByText("Free e-bikes today").waitFor();
    await picture("settings-safety");

    await showPanel(page, "support");
    const ticket = button(page, "Two accounts after changing my email address");
    await ticket.waitFor();
    await picture("settings-support");
    // `press` focuses the ticket and sends Enter, so it is opened by keyboard without moving the
    // pointer over the list.
    await ticket.press("Enter");
    await page.getByRole("log").waitFor();
    await picture("settings-ticket-closed");

    // The crash reported here is provoked, which is why this walk lists "Boom" among its expected
    // errors.
    await reportCrash(page);
    await picture("settings-new-request");
    await button(page, "Send request").click();
    // The name of the log file shows in the ticket once the request is sent, so this wait covers
    // the sending as well.
    await page.getByText("tarnivex.log").waitFor();
    await page.locator(".ui-toast").waitFor({ state: "detached" });
    await picture("settings-ticket");
  },
  { expectedErrors: /Boom/ },
);

walk("settings of the application", async ({ page, picture }) => {
  const press = (name: string) => button(page, name).click();
  await showPanel(page, "preferences");
  await press("Push to talk");
  await page.locator(".ui-toast").waitFor({ state: "detached" });
  await picture("settings-preferences");

  await showPanel(page, "accessibility");
  await press("Comfortable");
  await press("Large");
  await picture("settings-accessibility");
  // The two choices are made for the picture only and are dropped before another panel opens.
  await press("Discard");

  await showPanel(page, "shortcuts");
  await page.getByText("Command palette").waitFor();
  await picture("settings-shortcuts");
  // A word that matches no shortcut brings up the empty result.
  await page.getByLabel("Search shortcuts").fill("teleport");
  await picture("settings-shortcuts-none");

  await showPanel(page, "about");
  await page.getByText("Updates are off in development builds").waitFor();
  await picture("settings-about");
});
