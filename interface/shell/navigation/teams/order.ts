import type { Team } from "@shared/teams/teams";

export const SIDEBAR_TEAMS_CAP = 6;

export type TeamStep = "up" | "down" | "top";

type Ids = readonly string[];

export const togglePinnedSwitcherTeam = (current: Ids, teamId: string): string[] =>
  current.includes(teamId) ? current.filter((id) => id !== teamId) : [teamId, ...current];

const placeIn = (ids: Ids, id: string) => (ids.includes(id) ? ids.indexOf(id) : ids.length);

/** The top-level teams, the pinned ones first. Within each group a saved order counts before the time of pinning. */
export function orderSwitcherTeams<Listed extends Pick<Team, "id" | "parentTeamId">>(
  teams: readonly Listed[],
  companyIds: ReadonlySet<string>,
  pinnedIds: Ids,
  orderIds: Ids = [],
): Listed[] {
  const groupOf = (id: string) => (pinnedIds.includes(id) ? 0 : 1);
  return teams
    .filter(({ id, parentTeamId }) => parentTeamId === null && !companyIds.has(id))
    .sort(
      ({ id: a }, { id: b }) =>
        groupOf(a) - groupOf(b) ||
        placeIn(orderIds, a) - placeIn(orderIds, b) ||
        placeIn(pinnedIds, a) - placeIn(pinnedIds, b),
    );
}

/** Null where nothing would move, or a team would cross between the pinned and the others. */
export function moveSwitcherTeam(displayIds: Ids, pinnedIds: Ids, fromId: string, toId: string): string[] | null {
  const [from, to] = [displayIds.indexOf(fromId), displayIds.indexOf(toId)];
  if (from < 0 || to < 0 || from === to || pinnedIds.includes(fromId) !== pinnedIds.includes(toId)) {
    return null;
  }
  return displayIds.toSpliced(from, 1).toSpliced(to, 0, fromId);
}

/** Up and down lead to the next team that is shown, past those that aren't. */
export function stepSwitcherTeam(
  displayIds: Ids,
  pinnedIds: Ids,
  teamId: string,
  step: TeamStep,
  shownIds = displayIds,
): string[] | null {
  const target =
    step === "top"
      ? displayIds.find((id) => pinnedIds.includes(id) === pinnedIds.includes(teamId))
      : shownIds[shownIds.indexOf(teamId) + (step === "up" ? -1 : 1)];
  return target ? moveSwitcherTeam(displayIds, pinnedIds, teamId, target) : null;
}

interface SidebarTeamOptions {
  activeTeamId: string | null;
  pinnedIds: ReadonlySet<string>;
  unreadIds: ReadonlySet<string>;
  cap?: number;
}

/** The active, the pinned and the unread teams however many they are, and the first others up to the cap. */
export function pickSidebarTeams<Listed extends Pick<Team, "id">>(
  ordered: readonly Listed[],
  { activeTeamId, pinnedIds, unreadIds, cap = SIDEBAR_TEAMS_CAP }: SidebarTeamOptions,
) {
  const chosen = new Set(ordered.filter(({ id }) => id === activeTeamId || pinnedIds.has(id) || unreadIds.has(id)));
  for (const team of ordered) {
    if (chosen.size < cap) {
      chosen.add(team);
    }
  }
  return { visible: ordered.filter((team) => chosen.has(team)), hiddenCount: ordered.length - chosen.size };
}
