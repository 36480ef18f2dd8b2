/** Routes of the app that links and notifications open. */

/** The start of links to the app that people share. */
export const APP_LINK_ORIGIN = "tarnivex://app";

const encode = encodeURIComponent;

export const SETTINGS_PATH = "/home/settings";

export const teamsHref = "/home/teams";
export const discoverTeamsHref = `${teamsHref}/discover`;
export const teamHref = (teamId: string) => `${teamsHref}/${teamId}`;

function withSearch(path: string, query?: Readonly<Record<string, string>>): string {
  const search = new URLSearchParams(query).toString();
  return search ? `${path}?${search}` : path;
}

export const teamDetailHref = (teamId: string, query?: Readonly<Record<string, string>>): string =>
  withSearch(teamHref(teamId), query);

export const personalTaskHref = (taskId: string) => `/home/tasks/${encode(taskId)}`;
export const teamTaskHref = (teamId: string, taskId: string) =>
  `${teamHref(teamId)}?tab=work&section=tasks&task=${encode(taskId)}`;
export const teamNoteHref = (teamId: string, noteId: string) =>
  `${teamHref(teamId)}?tab=work&section=notes&note=${encode(noteId)}`;

export const PROJECT_VIEWS = ["overview", "tasks", "board", "timeline", "updates"] as const;
export type ProjectView = (typeof PROJECT_VIEWS)[number];

const viewParams = (view: ProjectView = "overview"): Record<string, string> => (view === "overview" ? {} : { view });

export const projectListHref = (teamId?: string | null) =>
  teamId ? teamDetailHref(teamId, { tab: "work", section: "projects" }) : "/home/projects";

export const teamProjectHref = (teamId: string, projectId: string, view?: ProjectView) =>
  teamDetailHref(teamId, { tab: "work", section: "projects", project: projectId, ...viewParams(view) });

export const projectHref = ({ id, teamId }: { id: string; teamId?: string | null }, view?: ProjectView) =>
  teamId ? teamProjectHref(teamId, id, view) : withSearch(`${projectListHref()}/${encode(id)}`, viewParams(view));

/** A text or announcement channel. With a message id, the channel scrolls to that message. */
export const buildTeamChannelMessageHref = (teamId: string, channelId: string, messageId?: string | null) =>
  teamDetailHref(teamId, { tab: "messages", channel: channelId, ...(messageId && { message: messageId }) });

/** A voice channel. Opening it joins the call, unless `join` is false. */
export const buildTeamChannelCallHref = (teamId: string, channelId: string, joinCall = true) =>
  teamDetailHref(teamId, { tab: "voice", channel: channelId, ...(joinCall && { joinCall: "1" }) });

/**
 * The same route, but a voice channel only opens, with its button to join. For links that others have made: their text
 * may say something else, and joining opens the microphone.
 */
export function withoutJoiningCall(route: string): string {
  const [path = ""] = route.split("?", 1);
  const query = new URLSearchParams(route.slice(path.length));
  if (!query.has("joinCall")) {
    return route;
  }
  query.delete("joinCall");
  return query.size > 0 ? `${path}?${query}` : path;
}

export const buildTeamJoinRequestsHref = (teamId: string) => `${teamHref(encode(teamId))}?tab=members&section=requests`;

export const inviteHref = (inviteCode: string) => `/invite?code=${encode(inviteCode)}`;

export const companyApprovalsHref = (rootTeamId: string, approvalId?: string | null) =>
  `/company/${encode(rootTeamId)}/approvals${approvalId ? `?request=${encode(approvalId)}` : ""}`;
export const companyAutomationsHref = (rootTeamId: string, ruleId?: string | null) =>
  `/company/${encode(rootTeamId)}/automations${ruleId ? `?rule=${encode(ruleId)}` : ""}`;
