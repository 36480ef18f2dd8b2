import type { Page } from "playwright-core";
import { showRoute } from "./controls";

export const showPanel = (page: Page, panel: string) => showRoute(page, `/home/settings?panel=${panel}`);

/** Makes the profile crash with "Boom" when it is drawn, and sends the crash report, which reloads the page. */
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
