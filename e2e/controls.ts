import type { Page } from "playwright-core";

export const showRoute = (page: Page, route: string): Promise<void> =>
  page.evaluate((hash) => {
    window.location.hash = hash;
  }, route);

/** Stops at every group of the page that shows all controls, with everything open that can be. */
export async function visitControls(page: Page, visit: (group: string) => Promise<void>): Promise<void> {
  await page.locator("#boot-splash").waitFor({ state: "detached" });
  await showRoute(page, "/controls");
  const links = page.getByRole("navigation", { name: "Groups" }).getByRole("link");
  await links.first().waitFor();
  for (const group of await links.allTextContents()) {
    await showRoute(page, `/controls/${group.replaceAll(" ", "-")}`);
    await page.locator(".gallery__sample").first().waitFor();
    await page.setViewportSize({ width: 1280, height: 800 });
    const height = await page.locator(".gallery").evaluate((gallery) => gallery.scrollHeight);
    await page.setViewportSize({ width: 1280, height });
    await page.getByRole("button", { name: "Open all" }).click();
    // A tooltip waits 400 ms, then everything has its place.
    await page.waitForTimeout(700);
    await visit(group);
  }
}
