import { figmaApi, figmaConnectApi, figmaTeamConnectApi } from "@shared/api/figma";
import { id } from "@shared/common/fields";
import { TASK_FIGMA_LINK_MAX } from "@shared/common/limits";
import { FIGMA_SAVED_SOURCE_MAX, figmaSavedSourceSchema, figmaTeamConnectionSchema } from "@shared/integrations/figma";
import { parseFigmaSourceUrl, parseFigmaUrl } from "@shared/integrations/figma-urls";
import type { CreateFigmaLinkRequest, FigmaLink } from "@shared/productivity/task-links";
import { z } from "zod";
import { mayChange } from "../access";
import { newId } from "../ids";
import { without } from "../listing";
import { outsideAccounts } from "../outside/accounts";
import { FIGMA_PROJECTS, FIGMA_TEAM, filesOf, parseFigmaPick, resolveFigmaFile } from "../outside/figma-content";
import { withLink } from "../outside/links";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import { projects } from "./project-records";
import { tasks } from "./task-records";

const accounts = new Records("figma-accounts", figmaTeamConnectionSchema.extend({ id }), {
  missing: "FIGMA_NOT_CONNECTED",
});

const account = outsideAccounts("figma", accounts, ({ username, email }) => ({
  figmaUserId: `figma-${username}`,
  handle: username,
  email,
}));

const sources = new Records("figma-sources", z.object({ id, source: figmaSavedSourceSchema }), {
  missing: "FIGMA_SOURCE_NOT_FOUND",
});

const listSources = (call: Caller) => ({
  sources: sources.list({ ...call, query: {} }).map(({ source }) => source),
  limit: FIGMA_SAVED_SOURCE_MAX,
});

function addSource(call: Caller & { body: { url: string } }) {
  const { service, user, team, body } = call;
  const parsed = parseFigmaSourceUrl(body.url) ?? refuse(400, "FIGMA_SOURCE_URL_INVALID");
  const found =
    parsed.kind === "team"
      ? { kind: "team", figmaTeamId: parsed.id, name: FIGMA_TEAM.name }
      : { kind: "project", figmaProjectId: parsed.id, name: projectNamed(parsed.id) };
  const saved = { id: newId(), savedAt: new Date().toISOString(), ...found };
  return sources.insert(service, { owner: user.id, team: team?.id ?? null }, { id: saved.id, source: saved }).source;
}

const projectNamed = (projectId: string) => FIGMA_PROJECTS.find(({ id }) => id === projectId)?.name ?? "Shared project";

function listProjects(call: Caller) {
  const { source } = sources.get(call);
  const isSaved = ({ id }: { id: string }) => source.kind === "team" || source.figmaProjectId === id;
  return { projects: FIGMA_PROJECTS.filter(isSaved) };
}

const listFiles = ({ path, query }: { path: { figmaProjectId: string }; query: { q?: string | undefined } }) => ({
  files: filesOf(path.figmaProjectId, query.q),
  nextCursor: null,
});

function addLink(links: readonly FigmaLink[], body: CreateFigmaLinkRequest): FigmaLink[] {
  const parsed = "url" in body ? parseFigmaUrl(body.url) : parseFigmaPick(body);
  const file = resolveFigmaFile(parsed ?? refuse(400, "FIGMA_URL_INVALID"));
  const link = { id: newId(), ...file, stale: false, createdAt: new Date().toISOString() };
  return withLink(links, link, ({ url }) => url, {
    duplicate: "FIGMA_LINK_DUPLICATE",
    limit: "FIGMA_LINK_LIMIT_REACHED",
    max: TASK_FIGMA_LINK_MAX,
  });
}

/** Adds and removes links on one kind of record, personal or a team's. */
function linksOn<Rec extends { id: string; figmaLinks: FigmaLink[] }, Draft>(records: Records<Rec, Draft>) {
  const change = (call: Caller, next: (links: readonly FigmaLink[]) => FigmaLink[]) => {
    const row = records.reach(call, mayChange);
    return records.change(call.service, row, { figmaLinks: next(row.record.figmaLinks) });
  };
  return {
    add: (call: Caller & { body: CreateFigmaLinkRequest }) => change(call, (links) => addLink(links, call.body)),
    remove: (call: Caller & { path: { linkId: string } }) =>
      change(call, (links) => without(links, call.path.linkId, "FIGMA_LINK_NOT_FOUND")),
  };
}

const taskLinks = linksOn(tasks);
const projectLinks = linksOn(projects);

export const figmaRoutes = [
  ...serve(figmaApi, {
    getStatus: account.getStatus,
    disconnect: account.disconnect,
    teamGetStatus: (call) => ({ ...account.getStatus(call), ...listSources(call) }),
    teamDisconnect: account.disconnect,

    listSources,
    addSource,
    removeSource: sources.delete,
    listSourceProjects: listProjects,
    listProjectFiles: listFiles,
    teamListSources: listSources,
    teamAddSource: addSource,
    teamRemoveSource: sources.delete,
    teamListSourceProjects: listProjects,
    teamListProjectFiles: listFiles,

    resolve: ({ body }) => resolveFigmaFile(parseFigmaUrl(body.url) ?? refuse(400, "FIGMA_URL_INVALID")),
    addTaskLink: taskLinks.add,
    removeTaskLink: taskLinks.remove,
    addTeamTaskLink: taskLinks.add,
    removeTeamTaskLink: taskLinks.remove,
    addProjectLink: projectLinks.add,
    removeProjectLink: projectLinks.remove,
    addTeamProjectLink: projectLinks.add,
    removeTeamProjectLink: projectLinks.remove,
  }),
  ...serve(figmaConnectApi, account),
  ...serve(figmaTeamConnectApi, account),
];
