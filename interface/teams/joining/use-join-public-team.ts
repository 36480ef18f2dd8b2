import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { teamDetailHref } from "@shared/links/routes";
import type { Team } from "@shared/teams/teams";
import { useState } from "react";
import { useNavigate } from "react-router";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { useTeams } from "../../core/teams/context";
import { currentAccountSession } from "../../data/client-caches";
import { dispatchTeamsDataChanged } from "../../data/data-events";
import { isAlreadyMember, joinInviteAlertVariant } from "./outcomes";

/** Joins a public team and opens it. Show `joinError` in an alert with the variant `joinErrorVariant`. */
export function useJoinPublicTeam() {
  const { joinTeam, refresh } = useTeams();
  const navigate = useNavigate();
  const [joiningTeamId, setJoiningTeamId] = useState<string | null>(null);
  const [refusal, setRefusal] = useState<{ code: string; message: string } | null>(null);

  async function enter({ id, lifeContext }: Pick<Team, "id" | "lifeContext">): Promise<boolean> {
    try {
      await joinTeam(id, lifeContext);
      return true;
    } catch (failure) {
      const { code } = normalizeAuthIpcError(failure);
      if (isAlreadyMember(code)) {
        // Reload the team if its page is open, because it still shows the page for non-members.
        dispatchTeamsDataChanged({ teamId: id, scope: "full" });
        await refresh({ force: true });
        return true;
      }
      const message =
        code === "FORBIDDEN"
          ? t("This team requires an invitation.")
          : resolveErrorMessage(failure, "Could not join team");
      setRefusal({ code, message });
      return false;
    }
  }

  return {
    async handleJoin(team: Pick<Team, "id" | "lifeContext">): Promise<void> {
      const begunIn = currentAccountSession();
      setJoiningTeamId(team.id);
      setRefusal(null);
      if ((await enter(team)) && begunIn === currentAccountSession()) {
        void navigate(teamDetailHref(team.id));
      }
      setJoiningTeamId(null);
    },
    joiningTeamId,
    joinError: refusal?.message ?? null,
    joinErrorVariant: joinInviteAlertVariant(refusal?.code),
    clearJoinError: () => setRefusal(null),
  };
}
