import type { Page } from "playwright-core";
import { expect } from "vitest";
import { type Client, type Desk, openedOutside, waitForOpened } from "./client";
import { showRoute } from "./controls";
import { findTeamId } from "./teams";

export const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).click();

export async function chooseInMenu(page: Page, menu: string, item: string): Promise<void> {
  // An earlier menu may still be fading out, with the same items.
  await expect.poll(() => page.getByRole("menu").count()).toBe(0);
  await press(page, menu);
  await page.getByRole("menuitem", { name: item }).click();
}

/** Opens an integration in the team's settings, or the list of all if none is named. Returns the team's id. */
export async function showTeamIntegration(page: Page, team: string, integration?: string): Promise<string> {
  const teamId = await findTeamId(page, team);
  await showRoute(
    page,
    `/home/teams/${teamId}?settings=integrations${integration ? `&integration=${integration}` : ""}`,
  );
  return teamId;
}

/** Gives consent on the provider's page that `begin` opens in the browser, and follows the link back to the client. */
export async function agreeInBrowser(desk: Desk, client: Pick<Client, "reports">, begin: () => Promise<unknown>) {
  const { length } = openedOutside(client);
  await begin();
  const address = await waitForOpened(client, length);
  const { link } = await desk.service.consent({ address });
  expect(await desk.launch({ args: [link] }).ended).toBe(0);
}
