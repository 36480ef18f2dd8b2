import { type ReactNode, useMemo } from "react";
import { useAuth } from "../../auth/auth-context";
import { useLifeContext } from "../../data/life-context";
import { type Teams, TeamsContext } from "./context";
import { useCreateTeamHost } from "./create/host";
import { useDiscoverTeams } from "./list/discover-teams";
import { useOwnTeams } from "./list/own-teams";
import { useTeamActions } from "./list/team-actions";

export function TeamsProvider({ children }: { children: ReactNode }) {
  const { isAuthenticated, user } = useAuth();
  const { context: lifeContext } = useLifeContext();
  const list = useOwnTeams(isAuthenticated);
  const discover = useDiscoverTeams(isAuthenticated);
  const actions = useTeamActions(user?.id, lifeContext, list.refresh, discover.refresh);
  const { openCreateModal, dialog } = useCreateTeamHost();

  const { data: teams, isLoading: isInitialLoading, isRefreshing, error, refresh } = list;
  const {
    teams: discoverTeams,
    isLoaded: hasDiscoverLoaded,
    isRefreshing: isDiscoverRefreshing,
    error: discoverError,
    refresh: refreshDiscover,
  } = discover;
  const value = useMemo<Teams>(
    () => ({
      ...actions,
      teams,
      isInitialLoading,
      isRefreshing,
      error,
      refresh,
      discoverTeams,
      hasDiscoverLoaded,
      isDiscoverRefreshing,
      discoverError,
      refreshDiscover,
      lifeContext,
      openCreateModal,
    }),
    [
      actions,
      teams,
      isInitialLoading,
      isRefreshing,
      error,
      refresh,
      discoverTeams,
      hasDiscoverLoaded,
      isDiscoverRefreshing,
      discoverError,
      refreshDiscover,
      lifeContext,
      openCreateModal,
    ],
  );
  return (
    <TeamsContext value={value}>
      {children}
      {dialog}
    </TeamsContext>
  );
}
