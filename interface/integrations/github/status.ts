import type { GithubConnectionStatus } from "@shared/integrations/github";
import { createAccountCache, registerTeamCache } from "../../data/client-caches";
import { useStaleResource } from "../../data/use-stale-resource";

const NOT_CONNECTED: GithubConnectionStatus = { connected: false };

const cacheKey = (teamId: string) => `github:${teamId}`;

export const githubStatusCache = createAccountCache<GithubConnectionStatus>();
registerTeamCache((teamId) => githubStatusCache.invalidate(cacheKey(teamId)));

/** Not connected until the service has said otherwise. */
export function useGithubStatus(teamId: string) {
  const { data, isLoading, error, refresh } = useStaleResource({
    cache: githubStatusCache,
    key: cacheKey(teamId),
    initial: NOT_CONNECTED,
    fetcher: () => window.githubIntegration.getStatus(teamId),
  });
  return { status: data, isLoading, error, refresh };
}
