import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { Desk } from "./client";
import { showRoute } from "./controls";
import { findTeamId } from "./teams";

export interface ChannelPlace {
  teamId: string;
  channelId: string;
  route: string;
}

/** Finds a channel of the team "Spring launch". */
export async function findChannel(page: Page, name: string): Promise<ChannelPlace> {
  const teamId = await findTeamId(page, "Spring launch");
  const { channels } = await page.evaluate((id) => window.teams.listChannels(id), teamId);
  const channelId = channels.find((channel) => channel.name === name)?.id ?? expect.unreachable(`No channel ${name}`);
  return { teamId, channelId, route: `/home/teams/${teamId}?tab=messages&channel=${channelId}` };
}

export async function showChannel(page: Page, name: string): Promise<ChannelPlace> {
  const place = await findChannel(page, name);
  await showRoute(page, place.route);
  await page.getByRole("heading", { name, exact: true }).waitFor();
  await page.locator(".msg, .timeline__welcome").first().waitFor();
  return place;
}

export const composerOf = (page: Page) => page.locator(".composer textarea");
export const scrollerOf = (page: Page) => page.locator(".timeline__scroller");
export const messageWith = (page: Page, text: string) =>
  page.locator(".msg", { has: page.locator(".msg__text", { hasText: text }) });

/** The texts of the messages that are drawn, which in a long channel are only those near the visible part. */
export const messageTexts = (page: Page) => page.locator(".msg__text > .markdown").allTextContents();

export async function sendMessage(page: Page, text: string): Promise<void> {
  await composerOf(page).fill(text);
  await composerOf(page).press("Enter");
}

export async function chooseForMessage(page: Page, text: string, item: string): Promise<void> {
  await messageWith(page, text)
    .locator(".msg__text")
    .click({ button: "right", position: { x: 2, y: 2 } });
  await page.getByRole("menuitem", { name: item, exact: true }).click();
}

/** Adds messages from Priya on the service, a millisecond apart, and returns their ids. "{n}" is their number. */
export async function postMany(
  { service }: Desk,
  page: Page,
  { teamId, channelId }: ChannelPlace,
  count: number,
  record: Record<string, unknown>,
): Promise<string[]> {
  const { members } = await page.evaluate((id) => window.teams.listMembers(id), teamId);
  const authorId = members.find(({ user }) => user?.username === "priya")?.userId;
  const { ids } = await service.addMany({
    collection: "channel-messages",
    email: "priya@harbourcycles.com",
    teamId,
    count,
    stepMs: 1,
    record: { channelId, authorId, ...record },
  });
  return ids;
}

export const LIST_MESSAGES = "GET /teams/:teamId/channels/:channelId/messages";
export const CREATE_MESSAGE = "POST /teams/:teamId/channels/:channelId/messages";
