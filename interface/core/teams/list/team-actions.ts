import type { LifeContext } from "@shared/common/life-context";
import type { CreateTeamRequest, Team } from "@shared/teams/teams";
import { useMemo } from "react";
import { t } from "../../../base/i18n";
import { forgetDeletedTeam } from "../../../data/client-caches";
import { dispatchTeamsDataChanged } from "../../../data/data-events";
import { watchAccount } from "../../../data/write-queue";
import { useToast } from "../../../kit/toasts/toast-provider";
import { invalidateTeamDetailCache } from "../data/section";
import { removeDiscoverTeam, type useDiscoverTeams } from "./discover-teams";
import { addOwnTeam, createTeamOnce, removeOwnTeam, type useOwnTeams } from "./own-teams";

/** Each asks the service first, so an error means that nothing has changed. The caller shows the error. */
export interface TeamActions {
  /** Creates it in the active life context. */
  createTeam: (data: Omit<CreateTeamRequest, "lifeContext">) => Promise<Team>;
  deleteTeam: (teamId: string) => Promise<void>;
  leaveTeam: (teamId: string, team?: Pick<Team, "privacy"> | null) => Promise<void>;
  removeMemberFromTeam: (teamId: string, memberUserId: string) => Promise<void>;
  joinTeam: (teamId: string, lifeContext: LifeContext) => Promise<Team>;
}

function tellChanged(teamId: string, scope: "members" | "subgroups") {
  invalidateTeamDetailCache(teamId);
  dispatchTeamsDataChanged({ teamId, scope });
}

/** Awaits a request and changes the lists of teams, unless the account has changed in the meantime. */
async function changeLists<Answer>(request: Promise<Answer>, change: (answer: Answer) => void): Promise<Answer> {
  const isSameAccount = watchAccount();
  const answer = await request;
  if (isSameAccount()) {
    change(answer);
  }
  return answer;
}

export function useTeamActions(
  userId: string | undefined,
  lifeContext: LifeContext,
  refresh: ReturnType<typeof useOwnTeams>["refresh"],
  refreshDiscover: ReturnType<typeof useDiscoverTeams>["refresh"],
): TeamActions {
  const { toast } = useToast();
  return useMemo(
    () => ({
      async createTeam(data) {
        const team = await changeLists(createTeamOnce({ ...data, lifeContext }), addOwnTeam);
        if (data.parentTeamId) {
          tellChanged(data.parentTeamId, "subgroups");
        }
        toast.success(t("Team created"));
        return team;
      },

      async deleteTeam(teamId) {
        await changeLists(window.teams.delete(teamId), () => removeOwnTeam(teamId));
        forgetDeletedTeam(teamId);
        toast.success(t("Team deleted"));
        void refresh({ force: true });
      },

      async leaveTeam(teamId, team) {
        if (!userId) {
          throw new Error("Not authenticated");
        }
        await changeLists(window.teams.removeMember(teamId, userId), () => {
          forgetDeletedTeam(teamId);
          // This reloads the list. Remove the team after it, so that it stays removed even if the answer still contains
          // it.
          tellChanged(teamId, "members");
          removeOwnTeam(teamId);
        });
        if (team?.privacy === "public") {
          await refreshDiscover({ force: true });
        }
        toast.success(t("You left the team"));
      },

      async removeMemberFromTeam(teamId, memberUserId) {
        await window.teams.removeMember(teamId, memberUserId);
        tellChanged(teamId, "members");
        await refresh({ force: true });
        toast.success(t("Member removed"));
      },

      async joinTeam(teamId, teamLifeContext) {
        const team = await changeLists(window.teams.join(teamId, { lifeContext: teamLifeContext }), (joined) => {
          addOwnTeam(joined);
          removeDiscoverTeam(teamId);
        });
        forgetDeletedTeam(teamId);
        tellChanged(teamId, "members");
        toast.success(t("Joined team"));
        return team;
      },
    }),
    [userId, lifeContext, refresh, refreshDiscover, toast],
  );
}
