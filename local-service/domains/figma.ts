/*
 * Connects Figma accounts, keeps saved teams and projects to browse, and puts links to files on
 * tasks and projects. Personal and team operations share their handlers, because the call itself
 * carries the team, and changes to a team's sources are wrapped in managed. Browsing goes from a
 * saved source to its projects and then to a page of files. Adding a link turns a pasted address
 * or a picked file into one file and then updates the record's list of links.
 */
import { figmaApi, figmaConnectApi, figmaTeamConnectApi } from "@shared/api/figma";
import { id } from "@shared/common/fields";
import { TASK_FIGMA_LINK_MAX } from "@shared/common/limits";
import type { ErrorCode } from "@shared/errors/codes";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import {
  FIGMA_SAVED_SOURCE_MAX,
  figmaSavedSourceSchema,
  figmaTeamConnectionSchema,
  type listFigmaFilesQuerySchema,
} from "@shared/integrations/figma";
import { type ParsedFigmaSource, parseFigmaSourceUrl, parseFigmaUrl } from "@shared/integrations/figma-urls";
import type { CreateFigmaLinkRequest, FigmaLink } from "@shared/productivity/task-links";
import { z } from "zod";
import { mayChange } from "../access";
import { newId } from "../ids";
import { without } from "../listing";
import { managed, outsideAccounts } from "../outside/accounts";
import {
  DELETED_FIGMA_PROJECT,
  FIGMA_PROJECTS,
  FIGMA_TEAM,
  filesOf,
  LOCKED_FIGMA_FILE_KEY,
  parseFigmaPick,
  resolveFigmaFile,
} from "../outside/figma-content";
import { withLink } from "../outside/links";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import { mayEditProject, projects } from "./project-records";
import { mayChangeTask, tasks } from "./task-records";

const accounts = new Records("figma-accounts", figmaTeamConnectionSchema.extend({ id }), {
  missing: "FIGMA_NOT_CONNECTED",
});

export const figmaAccount = outsideAccounts("figma", accounts, ({ username, email }) => ({
  figmaUserId: `figma-${username}`,
  handle: username,
  email,
}));

type Place = Pick<Caller, "service" | "user" | "team">;

/** In a team, Figma is read with the team's account, or else with the member's own. Throws if neither works. */
function requireAccount(call: Place): void {
  // The second place is the same call without its team, which looks up the member's own account.
  // One active account is enough. If the team's needs a new sign-in and the member has none, the
  // refusal asks for the new sign-in instead of saying that nothing is connected.
  const healths = [call, { ...call, team: null }].map((place) => figmaAccount.current(place)?.health);
  if (!healths.includes("active")) {
    refuse(409, healths.includes("reauth_required") ? "FIGMA_REAUTH_REQUIRED" : "FIGMA_NOT_CONNECTED");
  }
}

/**
 * Attaches the message to the url field as well, so that the refusal names the input it is about.
 */
const refuseUrl = (code: ErrorCode) => refuse(400, code, { url: getUserErrorMessage(code) });

const sources = new Records("figma-sources", z.object({ id, source: figmaSavedSourceSchema }), {
  missing: "FIGMA_SOURCE_NOT_FOUND",
});

const listSources = (call: Caller) => ({
  sources: sources.list({ ...call, query: {} }).map(({ source }) => source),
  limit: FIGMA_SAVED_SOURCE_MAX,
});

function addSource(call: Caller & { body: { url: string } }) {
  // The account is checked before the address, so someone without Figma is told that first, even
  // if the address is bad too.
  requireAccount(call);
  return saveFigmaSource(call, parseFigmaSourceUrl(call.body.url) ?? refuseUrl("FIGMA_SOURCE_URL_INVALID"));
}

/**
 * Expects an address that has already been parsed and does not check for an account. Callers that
 * need one must check it first, as addSource does.
 */
export function saveFigmaSource({ service, user, team }: Place, parsed: ParsedFigmaSource) {
  const found =
    parsed.kind === "team"
      ? { kind: "team", figmaTeamId: parsed.id, name: FIGMA_TEAM.name }
      : { kind: "project", figmaProjectId: parsed.id, name: projectNamed(parsed.id) };
  const saved = { id: newId(), savedAt: new Date().toISOString(), ...found };
  // The record and the source inside it get the same id, so the id that a client sees in the list
  // also finds the record.
  return sources.insert(service, { owner: user.id, team: team?.id ?? null }, { id: saved.id, source: saved }).source;
}

/**
 * The deleted project is included so that it can be saved under its name, although listProjects
 * then refuses to open it. An unknown id gets a general name.
 */
const projectNamed = (projectId: string) =>
  [...FIGMA_PROJECTS, DELETED_FIGMA_PROJECT].find(({ id }) => id === projectId)?.name ?? "Shared project";

function listProjects(call: Caller) {
  const { source } = sources.get(call);
  requireAccount(call);
  // A saved team opens all of its projects, a saved project just itself.
  if (source.kind === "team") {
    return { projects: FIGMA_PROJECTS };
  }
  const { figmaProjectId: id, name } = source;
  return id === DELETED_FIGMA_PROJECT.id ? refuse(404, "FIGMA_SOURCE_NOT_FOUND") : { projects: [{ id, name }] };
}

interface FilesCall extends Caller {
  path: { sourceId: string; figmaProjectId: string };
  query: z.infer<typeof listFigmaFilesQuerySchema>;
}

function listFiles(call: FilesCall) {
  const { path, query } = call;
  const { q, cursor, pageSize = 25 } = query;
  // The path holds two ids, so the source's is set as the call's id for the lookup. The project
  // must be among those that this source opens, or else the call is refused before any files are
  // read.
  const project = listProjects({ ...call, id: path.sourceId }).projects.find(({ id }) => id === path.figmaProjectId);
  const found = filesOf(project?.id ?? refuse(403, "FIGMA_SOURCE_NOT_ACCESSIBLE"), q);
  // The cursor is the offset of the next page as text, and a missing or unreadable one starts at
  // 0. With 60 files and pages of 25, cursor "50" gives the last 10 and a null cursor, since 75 is
  // past the end.
  const start = Number(cursor) || 0;
  const end = start + pageSize;
  return { files: found.slice(start, end), nextCursor: end < found.length ? String(end) : null };
}

function resolveFile(body: CreateFigmaLinkRequest) {
  const parsed = ("url" in body ? parseFigmaUrl(body.url) : parseFigmaPick(body)) ?? refuseUrl("FIGMA_URL_INVALID");
  return parsed.fileKey === LOCKED_FIGMA_FILE_KEY ? refuseUrl("FIGMA_FILE_NOT_ACCESSIBLE") : resolveFigmaFile(parsed);
}

export function addFigmaLink(links: readonly FigmaLink[], body: CreateFigmaLinkRequest): FigmaLink[] {
  const file = resolveFile(body);
  const link = { id: newId(), ...file, stale: false, createdAt: new Date().toISOString() };
  // A link counts as a duplicate when both file and node match, so two different nodes of one file
  // can both be linked.
  return withLink(links, link, ({ fileKey, nodeId }) => `${fileKey} ${nodeId}`, {
    duplicate: "FIGMA_LINK_DUPLICATE",
    limit: "FIGMA_LINK_LIMIT_REACHED",
    max: TASK_FIGMA_LINK_MAX,
  });
}

/** Returns the handlers that add and remove Figma links on one kind of record. */
function linksOn<Rec extends { id: string; figmaLinks: FigmaLink[] }, Draft>(
  records: Records<Rec, Draft>,
  may = mayChange,
) {
  // Finds the record with the permission check, then computes the new list from the stored one. If
  // next refuses, nothing has been written.
  const change = (call: Caller, next: (links: readonly FigmaLink[]) => FigmaLink[]) => {
    const row = records.reach(call, may);
    return records.change(call.service, row, { figmaLinks: next(row.record.figmaLinks) });
  };
  return {
    add: (call: Caller & { body: CreateFigmaLinkRequest }) =>
      change(call, (links) => {
        // Runs inside the callback, so access to the record is settled before the Figma account is
        // looked at. Removing a link needs no account at all.
        requireAccount(call);
        return addFigmaLink(links, call.body);
      }),
    remove: (call: Caller & { path: { linkId: string } }) =>
      change(call, (links) => without(links, call.path.linkId, "FIGMA_LINK_NOT_FOUND")),
  };
}

/**
 * Tasks and projects each bring their own rule for who may edit, in place of the default
 * mayChange.
 */
const taskLinks = linksOn(tasks, mayChangeTask);
const projectLinks = linksOn(projects, mayEditProject);

export const figmaRoutes = [
  ...serve(figmaApi, {
    getStatus: figmaAccount.getStatus,
    disconnect: figmaAccount.disconnect,
    // Joins the connection and the saved sources in one answer, while the personal getStatus
    // returns the connection alone.
    teamGetStatus: (call) => ({ ...figmaAccount.getStatus(call), ...listSources(call) }),
    teamDisconnect: figmaAccount.disconnect,

    listSources,
    addSource,
    removeSource: sources.delete,
    listSourceProjects: listProjects,
    listProjectFiles: listFiles,
    teamListSources: listSources,
    // Adding or removing a team's sources needs the right to manage. The handlers that list them
    // do not ask for it.
    teamAddSource: (call) => addSource(managed(call)),
    teamRemoveSource: (call) => sources.delete(managed(call)),
    teamListSourceProjects: listProjects,
    teamListProjectFiles: listFiles,

    resolve: ({ body }) => resolveFile(body),
    addTaskLink: taskLinks.add,
    removeTaskLink: taskLinks.remove,
    addTeamTaskLink: taskLinks.add,
    removeTeamTaskLink: taskLinks.remove,
    addProjectLink: projectLinks.add,
    removeProjectLink: projectLinks.remove,
    addTeamProjectLink: projectLinks.add,
    removeTeamProjectLink: projectLinks.remove,
  }),
  ...serve(figmaConnectApi, figmaAccount),
  ...serve(figmaTeamConnectApi, figmaAccount),
];
