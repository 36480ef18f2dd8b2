import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { msg } from "@shared/i18n/msg";
import { teamDetailHref } from "@shared/links/routes";
import type { Team } from "@shared/teams/teams";
import { useState } from "react";
import { useNavigate } from "react-router";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { useTeams } from "../../core/teams/context";
import { currentAccountSession, forgetDeletedTeam } from "../../data/client-caches";
import { dispatchTeamsDataChanged } from "../../data/data-events";
import { makeOnce } from "../../data/lost-answers";
import { dismissInviteNotifications } from "../../data/notifications";
import { useToast } from "../../kit/toasts/toast-provider";
import { isInviteOver } from "./outcomes";
import { clearPendingInviteCode } from "./pending-code";

type InviteAction = "accept" | "decline";
type AcceptedTeam = Pick<Team, "id" | "name">;

type InviteResult = { ok: true; team?: AcceptedTeam } | { ok: false; error: string; code: string; failure: unknown };

const FAILURE_MESSAGES: Readonly<Record<InviteAction, string>> = {
  accept: msg("Failed to accept invitation"),
  decline: msg("Failed to decline invitation"),
};

interface AcceptInviteOptions {
  /** With "inline", the caller shows the error. */
  errors?: "toast" | "inline";
  /** Replaces the current history entry by the team's page. */
  replace?: boolean;
}

/** Both functions expect the normalised code and never reject. */
export function useAcceptInvite({ errors = "toast", replace = false }: AcceptInviteOptions = {}) {
  const { teams, refresh } = useTeams();
  const { toast } = useToast();
  const navigate = useNavigate();
  const [busy, setBusy] = useState<{ code: string; action: InviteAction } | null>(null);

  async function run(
    action: InviteAction,
    code: string,
    steps: () => Promise<AcceptedTeam | undefined>,
  ): Promise<InviteResult> {
    const own = { code, action };
    setBusy(own);
    try {
      return { ok: true, team: await steps() };
    } catch (failure) {
      const error = resolveErrorMessage(failure, FAILURE_MESSAGES[action]);
      if (errors === "toast") {
        toast.error(error);
      }
      return { ok: false, error, code: normalizeAuthIpcError(failure).code, failure };
    } finally {
      setBusy((latest) => (latest === own ? null : latest));
    }
  }

  return {
    busy,
    accept: (code: string) =>
      run("accept", code, async () => {
        const begunIn = currentAccountSession();
        const team = await acceptTeamInvite(code, teams);
        await refresh();
        // The account may have changed in the meantime. The new one isn't in this team.
        if (begunIn === currentAccountSession()) {
          toast.success(t("Joined {{name}}", { name: team.name }));
          void navigate(teamDetailHref(team.id), { replace });
        }
        return team;
      }),
    decline: (code: string) =>
      run("decline", code, async () => {
        await declineTeamInvite(code);
        toast.success(t("Invitation declined"));
        return undefined;
      }),
  };
}

async function acceptTeamInvite(code: string, known: readonly Team[]) {
  const { team } = await makeOnce<{ team: AcceptedTeam }>({
    key: JSON.stringify(["invite", code]),
    known,
    send: () => window.teams.acceptInvitation({ code }),
    async findMade(isNew) {
      const { teamName } = await window.teams.previewInvitation(code);
      const { teams } = await window.teams.list({});
      // The team is older than the invitation, so only its id tells whether it is new to the user.
      const joined = teams.find(({ id, name }) => name === teamName && isNew({ id }));
      return joined && { team: joined };
    },
  });
  await putInviteAway(code);
  // Drop the cached data, which was loaded before the user was a member.
  forgetDeletedTeam(team.id);
  dispatchTeamsDataChanged({ teamId: team.id, scope: "members" });
  return team;
}

async function declineTeamInvite(code: string): Promise<void> {
  try {
    await window.teams.declineInvitation({ code });
  } catch (failure) {
    // Otherwise the user could never get rid of an expired invitation.
    if (!isInviteOver(normalizeAuthIpcError(failure).code)) {
      throw failure;
    }
  }
  await putInviteAway(code);
}

async function putInviteAway(code: string): Promise<void> {
  clearPendingInviteCode();
  // The invitation is answered, even if its notification can't be removed.
  await dismissInviteNotifications(code).catch(() => {});
}
