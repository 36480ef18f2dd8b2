import type { LifeContext } from "@shared/common/life-context";
import type { DiscoverTeam, Team } from "@shared/teams/teams";
import { use, useCallback } from "react";
import { provided } from "../../base/provided";
import type { TeamActions } from "./list/team-actions";

export interface Teams extends TeamActions {
  /** All of the user's teams, in both life contexts. */
  teams: readonly Team[];
  /** Empty until `refreshDiscover` is called. */
  discoverTeams: readonly DiscoverTeam[];
  isInitialLoading: boolean;
  isRefreshing: boolean;
  isDiscoverRefreshing: boolean;
  /** True once the public teams were loaded, or failed to load. */
  hasDiscoverLoaded: boolean;
  /** The error of loading the user's own teams. */
  error: string | null;
  discoverError: string | null;
  refresh: (options?: { force?: boolean }) => Promise<void>;
  refreshDiscover: (options?: { force?: boolean }) => Promise<void>;
  lifeContext: LifeContext;
  /** With a parent, the new team is nested under it. */
  openCreateModal: (parentTeamId?: string | null) => void;
}

export const [TeamsContext, useTeams] = provided<Teams>("useTeams", "TeamsProvider");

export function useOpenCreateTeam(): () => void {
  const { openCreateModal } = useTeams();
  return useCallback(() => openCreateModal(null), [openCreateModal]);
}

export const useTeamsOptional = (): Teams | null => use(TeamsContext);
