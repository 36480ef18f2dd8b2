/*
 * Completes Figma accounts, saves sources to browse, and puts design and chat links on one
 * existing task. Each call takes a place made of service, user and team, where a null team stands
 * for the person's own space. People, team and the dock signs task must be seeded before.
 */
import { addFigmaLink, figmaAccount, saveFigmaSource } from "../domains/figma";
import { tasks } from "../domains/task-records";
import { DELETED_FIGMA_PROJECT, FIGMA_PROJECTS, FIGMA_TEAM } from "../outside/figma-content";
import { refuse } from "../refusal";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, findTeamNamed, JONAS, MAJA, SPRING_LAUNCH } from "./people";
import { findTaskNamed } from "./tasks";

/** Connects Figma for Maja and her team. Jonas has saved a source, but hasn't connected Figma yet. */
export function seedDesignFiles(service: Service): void {
  const maja = { service, user: findPerson(service, MAJA), team: null };
  const team = { ...maja, team: findTeamNamed(service, SPRING_LAUNCH) };
  const jonas = { ...maja, user: findPerson(service, JONAS) };
  figmaAccount.complete(maja);
  figmaAccount.complete(team);
  for (const place of [maja, team, jonas]) {
    saveFigmaSource(place, { kind: "team", id: FIGMA_TEAM.id });
  }
  // Only Maja's own space gets these two projects in addition to the team source.
  for (const { id } of [...FIGMA_PROJECTS.slice(-1), DELETED_FIGMA_PROJECT]) {
    saveFigmaSource(maja, { kind: "project", id });
  }

  const row = tasks.find(service, findTaskNamed(service, "Order signs for the five docks").id);
  // Each call starts from an empty list, so its first entry is the finished link, which can then
  // be marked as stale before both are stored together.
  const [signs] = addFigmaLink([], { fileKey: "kQr7DockSigns03" });
  const [map] = addFigmaLink([], { fileKey: "kQr7DockMap0002", nodeId: "4-17" });
  tasks.change(service, row ?? refuse(404, "TASK_NOT_FOUND"), {
    figmaLinks: [signs, { ...map, stale: true }],
    slackLinks: [
      {
        permalink: "https://harbourcycles.slack.com/archives/C02OPENING/p1767000000000100",
        channelName: "opening-weekend",
        messageAuthorName: "Priya",
        createdAt: pastDay(-9, "09:10"),
      },
    ],
  });
}
