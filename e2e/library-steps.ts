import type { Locator, Page } from "playwright-core";

export const menuItem = (page: Page, name: string): Locator =>
  page.getByRole("menuitem", { name, exact: true }).or(page.getByRole("menuitemradio", { name, exact: true }));

export const habitRow = (page: Page, title: string): Locator => page.locator(".habit-row", { hasText: title });

/** The row of a goal or a routine in the list beside the details. */
export const splitRow = (page: Page, title: string): Locator => page.locator(".library-split__row", { hasText: title });

export async function chooseFor(row: Locator, action: string): Promise<void> {
  await row.click({ button: "right" });
  await menuItem(row.page(), action).click();
}
