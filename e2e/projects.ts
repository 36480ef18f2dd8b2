/*
 * Looks a project up through the page's own window.projects bridge and moves around its screen by
 * accessible roles. A test usually takes the record from the lookup first, because opening the
 * project needs both its address and its title, the latter to tell when the page has arrived.
 */
import { type ProjectView, projectHref } from "@shared/links/routes";
import type { Project } from "@shared/productivity/projects";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { showRoute } from "./controls";
import { findTeamId } from "./teams";

export const OPENING = "Opening weekend";

export async function findTeamProject(page: Page, title = OPENING, team = "Spring launch"): Promise<Project> {
  const { projects } = await page.evaluate((id) => window.projects.listByTeam(id, {}), await findTeamId(page, team));
  // The first of several equal titles wins; with no match expect.unreachable throws, so callers
  // never get undefined.
  return projects.find((project) => project.title === title) ?? expect.unreachable(`No project ${title}`);
}

export async function showProject(page: Page, project: Project, view?: ProjectView): Promise<void> {
  await showRoute(page, projectHref(project, view));
  await page.getByRole("navigation", { name: "Breadcrumb" }).getByText(project.title).waitFor();
}

export const showProjectView = (page: Page, name: string): Promise<void> =>
  page.getByRole("group", { name: "Project view" }).getByRole("button", { name }).click();

export async function chooseProjectAction(page: Page, name: string): Promise<void> {
  await page.getByRole("button", { name: "Project actions" }).click();
  // Without exact, a name contained in a longer menu item would match both.
  await page.getByRole("menuitem", { name, exact: true }).click();
}
