import type { Channel } from "@shared/teams/channels";
import { teamDetailCache } from "../../../core/teams/detail-cache";
import { createAccountCache, registerTeamCache } from "../../../data/client-caches";
import { onTeamsDataChanged } from "../../../data/data-events";
import { useStaleResource } from "../../../data/use-stale-resource";

const sidebarChannelsCache = createAccountCache<readonly Channel[]>();
registerTeamCache(sidebarChannelsCache.invalidate);

/** Never another team's. A failed request leaves what is shown. */
export const useTeamSidebarChannels = (teamId: string): readonly Channel[] =>
  useStaleResource({
    cache: sidebarChannelsCache,
    key: teamId,
    initial: teamDetailCache.get(teamId)?.value.channels ?? [],
    fetcher: async () => (await window.teams.listChannels(teamId)).channels,
    forceOnMount: true,
    invalidateOn: onTeamsDataChanged,
    invalidationMode: "force",
    shouldHandle: (change) => change?.teamId === teamId && change.scope === "channels",
  }).data;
