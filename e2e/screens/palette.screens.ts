/*
 * Walks the command search, the list of shortcuts and the first-run set-up, calling `picture` with
 * a name at each state reached. Keys and clicks move the page on, and waits for a field, a text or
 * a dialog hold the next step back until the page has caught up. The second walk begins signed
 * out, registers a user and follows the set-up dialog into the tour.
 */
import { NORA } from "../client";
import { walk } from "./walk";

walk("palette", async ({ page, picture }) => {
  await page.keyboard.press("Control+k");
  const field = page.getByRole("combobox", { name: "Search commands" });
  await field.waitFor();
  await picture("palette");
  await field.fill("kiosk");
  // A filled field says nothing about its results, so the picture waits for the first row that has
  // a sub line.
  await page.locator(".palette-row__sub").first().waitFor();
  await picture("palette-search");
  await field.fill("today zzz");
  await picture("palette-no-matches");
  await page.keyboard.press("Escape");
  // The field has to be gone before the next key: while it holds the focus, "?" would be typed
  // into it as text.
  await field.waitFor({ state: "detached" });
  await page.keyboard.press("?");
  await page.getByText("Next task").waitFor();
  await picture("shortcuts");
});

walk(
  "first run",
  async ({ page, picture }) => {
    // The function runs inside the page and cannot see this module's variables, so the user is
    // handed over as an argument.
    await page.evaluate((user) => window.auth.register(user), NORA);
    await page.getByRole("dialog", { name: "Set up Tarnivex" }).waitFor();
    await picture("wizard");
    await page.getByRole("button", { name: "Get started" }).click();
    await page.getByRole("button", { name: "Show me around" }).waitFor();
    await picture("wizard-tour-offer");
    await page.getByRole("button", { name: "Show me around" }).click();
    for (const name of ["Welcome to Tarnivex", "Today", "Tasks"]) {
      // `exact` is needed because names otherwise match by substring. Each click waits for its own
      // dialog, so the loop cannot run ahead of the tour.
      await page.getByRole("dialog", { name, exact: true }).getByRole("button", { name: "Next" }).click();
    }
    await page.getByRole("dialog", { name: "Create a task" }).waitFor();
    await picture("tour-create");
    // Here the tour moves on by the shortcut itself, not by a Next button.
    await page.keyboard.press("c");
    await page.getByRole("dialog", { name: "Name your task" }).waitFor();
    await picture("tour-form");
  },
  { signedOut: true, firstRun: true },
);
