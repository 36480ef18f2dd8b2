import type { LifeContext } from "@shared/common/life-context";
import type { DiscoverTeam, Team } from "@shared/teams/teams";
import { use, useCallback } from "react";
import { provided } from "../../base/provided";
import type { TeamActions } from "./list/use-teams-mutations";

export interface Teams extends TeamActions {
  /** Root and nested, of both life contexts. */
  teams: readonly Team[];
  /** Empty until `refreshDiscover` was called. */
  discoverTeams: readonly DiscoverTeam[];
  isInitialLoading: boolean;
  isRefreshing: boolean;
  isDiscoverRefreshing: boolean;
  /** A load of the public teams has ended, be it with `discoverError`. */
  hasDiscoverLoaded: boolean;
  /** Of the user's own teams. */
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
