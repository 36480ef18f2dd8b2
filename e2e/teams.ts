import type { Page } from "playwright-core";
import { expect } from "vitest";
import { showRoute } from "./controls";

export async function findTeamId(page: Page, name: string): Promise<string> {
  const { teams } = await page.evaluate(() => window.teams.list({}));
  return teams.find((team) => team.name === name)?.id ?? expect.unreachable(`No team ${name}`);
}

/** Opens a section of a team's work tab and returns its address. */
export async function showTeamSection(page: Page, name: string, section: string): Promise<string> {
  const route = `/home/teams/${await findTeamId(page, name)}?tab=work&section=${section}`;
  await showRoute(page, route);
  return route;
}

export const showTeamTasks = (page: Page, name: string): Promise<string> => showTeamSection(page, name, "tasks");
