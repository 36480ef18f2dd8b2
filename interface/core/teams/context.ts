import type { LifeContext } from "@shared/common/life-context";
import type { DiscoverTeam, Team } from "@shared/teams/teams";
import { use } from "react";
import { provided } from "../../base/provided";
import type { TeamActions } from "./list/use-teams-mutations";

export interface Teams extends TeamActions {
  /** Root and nested, of both life contexts. */
  teams: readonly Team[];
  /** Empty until `refreshDiscover` was called. */
  discoverTeams: readonly DiscoverTeam[];
  isInitialLoading: boolean;
  isRefreshing: boolean;
  isDiscoverLoading: boolean;
  isDiscoverRefreshing: boolean;
  error: string | null;
  refresh: (options?: { force?: boolean }) => Promise<void>;
  refreshDiscover: (options?: { force?: boolean }) => Promise<void>;
  lifeContext: LifeContext;
}

export const [TeamsContext, useTeams] = provided<Teams>("useTeams", "TeamsProvider");

export const useTeamsOptional = (): Teams | null => use(TeamsContext);
