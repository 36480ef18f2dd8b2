import { teamDetailHref } from "@shared/links/routes";
import type { TeamRole } from "@shared/teams/roles";
import { canCreateTeamTasks } from "./permissions";

type NewTaskTarget = { kind: "team"; href: string } | { kind: "personal"; dueDayKey: string | null };

const TEAM_PATH = /^\/home\/teams\/([^/?#]+)/;
const PAGES_OF_ALL_TEAMS = ["inbox", "insights"];

export function teamIdFromPath(pathname: string): string | null {
  const segment = TEAM_PATH.exec(pathname)?.[1];
  return segment && !PAGES_OF_ALL_TEAMS.includes(segment) ? segment : null;
}

export const isTodayComposePath = (pathname: string): boolean => /^\/home(\/planning\/morning)?\/?$/.test(pathname);

/** Where the shortcut for a new task creates it: in the open team, otherwise in the personal list. */
export function resolveNewTaskTarget(
  pathname: string,
  teams: readonly { id: string; callerRole?: TeamRole | null | undefined }[],
  todayKey: string,
): NewTaskTarget {
  const teamId = teamIdFromPath(pathname);
  const team = teams.find(({ id }) => id === teamId);
  return team && canCreateTeamTasks(team.callerRole)
    ? { kind: "team", href: teamDetailHref(team.id, { tab: "work", section: "tasks", create: "1" }) }
    : { kind: "personal", dueDayKey: isTodayComposePath(pathname) ? todayKey : null };
}
