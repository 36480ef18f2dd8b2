import { type ReactNode, useMemo } from "react";
import { useAuth } from "../../auth/auth-context";
import { useLifeContext } from "../../data/life-context";
import { type Teams, TeamsContext } from "./context";
import { useDiscoverTeams } from "./list/use-discover-teams";
import { useTeamsData } from "./list/use-teams-data";
import { useTeamsMutations } from "./list/use-teams-mutations";

export function TeamsProvider({ children }: { children: ReactNode }) {
  const { isAuthenticated, user } = useAuth();
  const { context: lifeContext } = useLifeContext();
  const list = useTeamsData(isAuthenticated);
  const discover = useDiscoverTeams(isAuthenticated);
  const actions = useTeamsMutations(user?.id, lifeContext, list, discover);

  const { data: teams, isLoading, isRefreshing, refresh } = list;
  const { teams: discoverTeams, activity, refresh: refreshDiscover } = discover;
  const error = discover.error ?? list.error;
  const value = useMemo<Teams>(
    () => ({
      ...actions,
      teams,
      discoverTeams,
      isInitialLoading: isLoading,
      isRefreshing,
      isDiscoverLoading: activity === "loading",
      isDiscoverRefreshing: activity === "refreshing",
      error,
      refresh,
      refreshDiscover,
      lifeContext,
    }),
    [actions, teams, discoverTeams, isLoading, isRefreshing, activity, error, refresh, refreshDiscover, lifeContext],
  );
  return <TeamsContext value={value}>{children}</TeamsContext>;
}
