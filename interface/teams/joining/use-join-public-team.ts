import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import type { Team } from "@shared/teams/teams";
import { useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { useTeams } from "../../core/teams/context";
import { dispatchTeamsDataChanged } from "../../data/data-events";
import { useWrite } from "../../kit/use-write";
import { isAlreadyMember, joinInviteAlertVariant } from "./outcomes";
import { useOpenJoined } from "./use-open-joined";

/** Joins a public team and opens it. Show `joinError` in an alert with the variant `joinErrorVariant`. */
export function useJoinPublicTeam() {
  const { joinTeam, refresh } = useTeams();
  const openJoined = useOpenJoined();
  const [joiningTeamId, setJoiningTeamId] = useState<string | null>(null);
  const { run, error, dismissError } = useWrite();
  const [refusalCode, setRefusalCode] = useState<string>();

  async function enter({ id, lifeContext }: Pick<Team, "id" | "lifeContext">): Promise<void> {
    try {
      await joinTeam(id, lifeContext);
    } catch (failure) {
      if (!isAlreadyMember(normalizeAuthIpcError(failure).code)) {
        throw failure;
      }
      // Reload the team if its page is open, because it still shows the page for non-members.
      dispatchTeamsDataChanged({ teamId: id, scope: "full" });
      await refresh({ force: true });
    }
  }

  return {
    async handleJoin(team: Pick<Team, "id" | "lifeContext">): Promise<void> {
      const open = openJoined();
      setJoiningTeamId(team.id);
      await run(() => enter(team), {
        failed(failure) {
          const { code } = normalizeAuthIpcError(failure);
          setRefusalCode(code);
          return code === "FORBIDDEN"
            ? t("This team requires an invitation.")
            : resolveErrorMessage(failure, "Could not join team");
        },
        onDone: () => open(team.id),
      });
      setJoiningTeamId(null);
    },
    joiningTeamId,
    joinError: error,
    joinErrorVariant: joinInviteAlertVariant(refusalCode),
    clearJoinError: dismissError,
  };
}
