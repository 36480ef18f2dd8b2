import type {
  FigmaBrowseProject,
  FigmaSourcesResponse,
  FigmaStatusResponse,
  FigmaTeamConnectionStatusResponse,
} from "@shared/integrations/figma";
import { useEffect } from "react";
import { createAccountCache, registerTeamCache } from "../../data/client-caches";
import { type SubscribeDataChanged, windowEvent } from "../../data/data-events";
import type { StaleCache } from "../../data/stale-cache";
import { useStaleResource } from "../../data/use-stale-resource";

export const FIGMA_STATUS_CACHE_KEY = "me";
export const FIGMA_SOURCES_CACHE_KEY = "me";

export const figmaStatusCache = createAccountCache<FigmaStatusResponse | null>();
export const figmaSourcesCache = createAccountCache<FigmaSourcesResponse | null>();
/** By the team's id. */
export const figmaTeamStatusCache = createAccountCache<FigmaTeamConnectionStatusResponse | null>();
/** By the saved source. */
export const figmaProjectsCache = createAccountCache<{ projects: readonly FigmaBrowseProject[] } | null>();
registerTeamCache(figmaTeamStatusCache.invalidate);

/** With `data` the sender has cached the new value already; without it every reader asks the service. */
interface Changed<Value> {
  teamId?: string;
  data?: Value;
}

export const [dispatchFigmaStatusChanged, onFigmaStatusChanged] = windowEvent<Changed<FigmaStatusResponse>>(
  "tarnivex:figma-status-changed",
);
export const [dispatchFigmaSourcesChanged, onFigmaSourcesChanged] = windowEvent<Changed<FigmaSourcesResponse>>(
  "tarnivex:figma-sources-changed",
);
export const [dispatchFigmaTeamStatusChanged, onFigmaTeamStatusChanged] = windowEvent<
  Changed<FigmaTeamConnectionStatusResponse>
>("tarnivex:figma-team-status-changed");

export function publishStatus(data: FigmaStatusResponse): void {
  figmaStatusCache.set(FIGMA_STATUS_CACHE_KEY, data);
  dispatchFigmaStatusChanged({ data });
}

export const publishSourcesStale = (teamId: string | null): void =>
  teamId ? dispatchFigmaTeamStatusChanged({ teamId }) : dispatchFigmaSourcesChanged();

export const useFigmaStatus = () =>
  useAnnounced(figmaStatusCache, FIGMA_STATUS_CACHE_KEY, onFigmaStatusChanged, () => window.figma.getStatus());

export const useFigmaSources = (enabled = true) =>
  useAnnounced(figmaSourcesCache, enabled ? FIGMA_SOURCES_CACHE_KEY : null, onFigmaSourcesChanged, () =>
    window.figma.listSources(),
  );

export const useFigmaTeamStatus = (teamId: string | null) =>
  useAnnounced(figmaTeamStatusCache, teamId, onFigmaTeamStatusChanged, (id) => window.figma.teamGetStatus(id));

/** `data` is null until a load has succeeded. Without a key nothing is loaded. */
function useAnnounced<Value>(
  cache: StaleCache<Value | null>,
  key: string | null,
  onChanged: SubscribeDataChanged<Changed<Value>>,
  fetcher: (key: string) => Promise<Value>,
) {
  const { data, setData, error } = useStaleResource({
    cache,
    key: key ?? "",
    enabled: key !== null,
    initial: null,
    fetcher: () => fetcher(key ?? ""),
    invalidateOn: onChanged,
    invalidationMode: "force",
    shouldHandle: (change) => concerns(key, change) && !change?.data,
  });
  useEffect(
    () => onChanged((change) => concerns(key, change) && change?.data && setData(change.data)),
    [onChanged, key, setData],
  );
  return { data, error, isLoading: key !== null && data === null && error === null };
}

const concerns = (key: string | null, change?: Changed<unknown>) => key !== null && (change?.teamId ?? key) === key;
