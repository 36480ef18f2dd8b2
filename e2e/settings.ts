import type { Page } from "playwright-core";
import { showRoute } from "./controls";

export const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });

export const showPanel = (page: Page, panel: string) => showRoute(page, `/home/settings?panel=${panel}`);

/** Lets the profile fail with "Boom" while it is drawn, and reports that. The report starts the page anew. */
export async function reportCrash(page: Page): Promise<void> {
  await page.evaluate(() => {
    document.createElement = new Proxy(document.createElement, {
      apply(create, self, args) {
        if (args[0] === "form") {
          throw new Error("Boom");
        }
        return Reflect.apply(create, self, args);
      },
    });
  });
  await showPanel(page, "profile");
  await page.getByRole("link", { name: "Report this issue" }).click();
  await page.getByRole("region", { name: "Attached error details" }).waitFor();
  await page.locator("#boot-splash").waitFor({ state: "detached" });
}
