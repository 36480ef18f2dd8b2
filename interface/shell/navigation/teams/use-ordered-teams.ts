import { useNotifications } from "../../../core/inbox/notification-provider";
import { useTeamsOptional } from "../../../core/teams/context";
import { hasUnreadForTeam } from "../../../inbox/team-filters";
import { announcePlace } from "../../../kit/announcer";
import type { TeamContextOptions } from "./context-items";
import { moveSwitcherTeam, orderSwitcherTeams, stepSwitcherTeam, type TeamStep } from "./order";
import { useSwitcherTeamPrefs } from "./prefs";

export type OrderedTeams = ReturnType<typeof useOrderedTeams>;

/** The user's top-level teams in the chosen order, and functions to change it. */
export function useOrderedTeams(leftOutIds: ReadonlySet<string> = new Set()) {
  const { notifications } = useNotifications();
  const { pinnedIds, orderIds, togglePin, saveOrder } = useSwitcherTeamPrefs();
  const known = useTeamsOptional()?.teams ?? [];
  const teams = orderSwitcherTeams(known, leftOutIds, pinnedIds, orderIds);
  const ids = teams.map(({ id }) => id);
  /** Other lists share the order, so the teams that this one leaves out keep their places. */
  function save(order: readonly string[] | null) {
    const all = orderSwitcherTeams(known, new Set(), pinnedIds, orderIds);
    const sorted = [...(order ?? [])];
    saveOrder(order && all.map(({ id }) => (leftOutIds.has(id) ? id : (sorted.shift() ?? id))));
  }
  const moved = (fromId: string, toId: string) => moveSwitcherTeam(ids, pinnedIds, fromId, toId);
  return {
    teams,
    ids,
    pinnedIds: new Set(pinnedIds),
    unreadIds: new Set(ids.filter((id) => hasUnreadForTeam(notifications, id))),
    canMove: (fromId: string, toId: string) => moved(fromId, toId) !== null,
    move: (fromId: string, toId: string) => save(moved(fromId, toId)),
    actionsFor(teamId: string, shownIds?: readonly string[]): TeamContextOptions {
      const stepped = (step: TeamStep) => stepSwitcherTeam(ids, pinnedIds, teamId, step, shownIds);
      const sayPlaceIn = (order: readonly string[]) => {
        const shown = order.filter((id) => shownIds?.includes(id) ?? true);
        announcePlace(teams.find(({ id }) => id === teamId)?.name ?? "", shown.indexOf(teamId), shown.length);
      };
      return {
        pinned: pinnedIds.includes(teamId),
        onTogglePin: () => togglePin(teamId),
        onStep(step) {
          const order = stepped(step);
          save(order);
          sayPlaceIn(order ?? ids);
        },
        canStep: (step) => stepped(step) !== null,
      };
    },
  };
}
