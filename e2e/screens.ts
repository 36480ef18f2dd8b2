import { join } from "node:path";
import type { Page } from "playwright-core";
import { afterAll, it } from "vitest";
import { openDesk, signIn } from "./client";

const folder = process.env.TARNIVEX_SCREENS ?? "screens";
const desk = await openDesk();
afterAll(() => desk.clear());

const THEMES = ["light", "dark"] as const;

async function picture(page: Page, name: string): Promise<void> {
  for (const theme of THEMES) {
    await page.evaluate((value) => document.documentElement.setAttribute("data-theme", value), theme);
    await page.screenshot({ path: join(folder, `${name}-${theme}.png`) });
  }
}

/** One line a screen: where it is, and what shows that it stands. */
const SIGNED_IN = [{ name: "tasks", route: "/home/tasks", shows: "Send the deposit for the cabin" }];

it("draws every main screen", async () => {
  const { page } = await desk.start();
  await page.locator("#boot-splash").waitFor({ state: "detached" });
  await picture(page, "sign-in");
  await page.getByRole("button", { name: "Create an account" }).click();
  await picture(page, "sign-up");
  await page.getByRole("button", { name: "Log in" }).last().click();
  await signIn(page, desk.user);
  for (const { name, route, shows } of SIGNED_IN) {
    await page.evaluate((hash) => {
      window.location.hash = hash;
    }, route);
    await page.getByText(shows).first().waitFor();
    await page.mouse.move(0, 0);
    await picture(page, name);
  }
});
