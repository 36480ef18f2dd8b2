import type { Page } from "playwright-core";
import { showRoute } from "./controls";

export const inboxRow = (page: Page, text: string) => page.locator("[data-list-row]", { hasText: text });

export const inboxPreview = (page: Page) => page.getByRole("region", { name: "Notification preview" });

export async function showInbox(page: Page): Promise<void> {
  await showRoute(page, "/home/inbox");
  await inboxPreview(page).waitFor();
}
