import type { ZapierTeamView } from "@shared/integrations/zapier";
import { createAccountCache, registerTeamCache } from "../data/client-caches";
import { windowEvent } from "../data/data-events";

export const ZAPIER_VIEW_CHANGED_EVENT = "tarnivex:zapier-view-changed";

/** By the team's id. */
export const zapierViewCache = createAccountCache<ZapierTeamView>();
registerTeamCache(zapierViewCache.invalidate);

/** Without `data` the listener asks the service. */
interface ZapierViewChanged {
  teamId: string;
  data?: ZapierTeamView;
}

const [dispatchChange, onZapierViewChanged] = windowEvent<ZapierViewChanged>(ZAPIER_VIEW_CHANGED_EVENT);

export { onZapierViewChanged };

export const dispatchZapierViewChanged = (teamId: string, data?: ZapierTeamView): void =>
  dispatchChange({ teamId, data });

export function refreshZapierViews(teamIds: readonly string[]): void {
  for (const teamId of teamIds) {
    zapierViewCache.invalidate(teamId);
    dispatchZapierViewChanged(teamId);
  }
}
