import type { ZapierTeamView } from "@shared/integrations/zapier";
import { windowEvent } from "../data/data-events";
import { createTeamResource, useIntegration } from "./kit/resource";

const [dispatchZapierViewChanged, onZapierViewChanged] = windowEvent<{ teamId: string }>(
  "tarnivex:zapier-view-changed",
);

export { onZapierViewChanged };

export const zapierViews = createTeamResource<ZapierTeamView, { teamId: string }>({
  initial: {
    canManage: false,
    apps: [],
    subscriptions: [],
    appCount: 0,
    subscriptionCount: 0,
    limit: 1,
    availableEvents: [],
  },
  read: (teamId) => window.zapier.getTeamView(teamId),
  changedBy: onZapierViewChanged,
  concerns: (change, teamId) => change.teamId === teamId,
});

/** Reloads when the user returns to the window, because Zaps are switched on and off in the browser. */
export function useZapierTeamView(teamId: string) {
  const { data, ...status } = useIntegration(zapierViews, teamId, { refreshOnFocus: "force" });
  return { view: data, ...status };
}

export function refreshZapierViews(teamIds: readonly string[]): void {
  for (const teamId of teamIds) {
    dispatchZapierViewChanged({ teamId });
  }
}
