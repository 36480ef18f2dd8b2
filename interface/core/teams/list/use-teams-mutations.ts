import type { LifeContext } from "@shared/common/life-context";
import type { CreateTeamRequest, Team } from "@shared/teams/teams";
import { useMemo } from "react";
import { t } from "../../../base/i18n";
import { forgetDeletedTeam } from "../../../data/client-caches";
import { dispatchTeamsDataChanged } from "../../../data/data-events";
import { useToast } from "../../../kit";
import { invalidateTeamDetailCache } from "../data/section";
import { withTeamsSyncGuard } from "./sync-guard";
import type { useDiscoverTeams } from "./use-discover-teams";
import type { useTeamsData } from "./use-teams-data";

/** Each asks the service first, so an error means that nothing has changed. The caller shows the error. */
export interface TeamActions {
  /** Creates it in the active life context. */
  createTeam: (data: Omit<CreateTeamRequest, "lifeContext">) => Promise<Team>;
  deleteTeam: (teamId: string) => Promise<void>;
  leaveTeam: (teamId: string, team?: Pick<Team, "privacy"> | null) => Promise<void>;
  removeMemberFromTeam: (teamId: string, memberUserId: string) => Promise<void>;
  joinTeam: (teamId: string, lifeContext: LifeContext) => Promise<Team>;
}

export function useTeamsMutations(
  userId: string | undefined,
  lifeContext: LifeContext,
  { guard, recent, setData: setTeams, refresh }: ReturnType<typeof useTeamsData>,
  { refresh: refreshDiscover, remove: removeDiscovered }: ReturnType<typeof useDiscoverTeams>,
): TeamActions {
  const { toast } = useToast();
  return useMemo(() => {
    function addToList(team: Team) {
      recent.set(team.id, Date.now());
      setTeams((teams) => [team, ...teams.filter(({ id }) => id !== team.id)]);
    }
    function removeFromList(teamId: string) {
      recent.delete(teamId);
      setTeams((teams) => teams.filter(({ id }) => id !== teamId));
    }
    function tellChanged(teamId: string, scope: "members" | "subgroups") {
      invalidateTeamDetailCache(teamId);
      dispatchTeamsDataChanged({ teamId, scope });
    }

    return {
      createTeam: (data) =>
        withTeamsSyncGuard(guard, async () => {
          const team = await window.teams.create({ ...data, lifeContext });
          addToList(team);
          if (data.parentTeamId) {
            tellChanged(data.parentTeamId, "subgroups");
          }
          toast.success(t("Team created"));
          return team;
        }),

      deleteTeam: (teamId) =>
        withTeamsSyncGuard(guard, async () => {
          await window.teams.delete(teamId);
          forgetDeletedTeam(teamId);
          removeFromList(teamId);
          toast.success(t("Team deleted"));
          void refresh({ force: true });
        }),

      leaveTeam: (teamId, team) =>
        withTeamsSyncGuard(guard, async () => {
          if (!userId) {
            throw new Error("Not authenticated");
          }
          await window.teams.removeMember(teamId, userId);
          removeFromList(teamId);
          forgetDeletedTeam(teamId);
          tellChanged(teamId, "members");
          if (team?.privacy === "public") {
            await refreshDiscover({ force: true });
          }
          toast.success(t("You left the team"));
        }),

      async removeMemberFromTeam(teamId, memberUserId) {
        await withTeamsSyncGuard(guard, async () => {
          await window.teams.removeMember(teamId, memberUserId);
          tellChanged(teamId, "members");
        });
        await refresh({ force: true });
        toast.success(t("Member removed"));
      },

      joinTeam: (teamId, teamLifeContext) =>
        withTeamsSyncGuard(guard, async () => {
          const team = await window.teams.join(teamId, { lifeContext: teamLifeContext });
          addToList(team);
          removeDiscovered(teamId);
          forgetDeletedTeam(teamId);
          tellChanged(teamId, "members");
          toast.success(t("Joined team"));
          return team;
        }),
    };
  }, [userId, lifeContext, guard, recent, setTeams, refresh, refreshDiscover, removeDiscovered, toast]);
}
