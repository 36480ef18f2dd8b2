import { type OrgMembership, type OrgRole, orgRoleSchema } from "@shared/company/organisation";
import { msg } from "@shared/i18n/msg";
import { useAuth } from "../../auth/auth-context";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { useTeams } from "../../core/teams/context";
import { teamInvitations } from "../../core/teams/data/invitations";
import { useResource } from "../../data/resource";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { useOrgPermissions } from "../permissions";
import { companySummary } from "../summary";
import { useSummaryChange } from "./use-summary-change";

const ROLE_ACTIONS: Readonly<Record<OrgRole, string>> = {
  org_admin: msg("Make admin"),
  org_manager: msg("Make manager"),
  org_member: msg("Make member"),
  org_guest: msg("Make guest"),
};

/** The menu for a company's members. The caller renders the confirmation for `removal.subject`. */
export function useMemberActions(rootTeamId: string, nameFor: (userId: string) => string) {
  const { t } = useTranslation();
  const ownId = useAuth().user?.id;
  const canManage = useOrgPermissions(rootTeamId).can("manageMembers");
  const { removeMemberFromTeam } = useTeams();
  const { busy } = useResource(companySummary, rootTeamId);
  const { save, error, clearError } = useSummaryChange(rootTeamId);

  const turnOf = (userId: string) => `membership:${rootTeamId}:${userId}`;
  const isSaving = ({ userId }: OrgMembership) => busy.has(turnOf(userId));

  const changeRole = (userId: string, orgRole: OrgRole) =>
    save(
      {
        turn: turnOf(userId),
        send: () => window.org.updateMembership(rootTeamId, userId, { orgRole }),
        commit: (summary, answer) => ({
          ...summary,
          memberships: summary.memberships.map((other) => (other.userId === userId ? answer : other)),
        }),
      },
      t("Org role updated"),
    );

  // Keeps the name, because the member disappears from the list before the dialog has faded out.
  const removal = useConfirmedAction<{ userId: string; name: string }>({
    async run({ userId }) {
      clearError();
      await companySummary.write({
        turn: turnOf(userId),
        only: rootTeamId,
        send: () => removeMemberFromTeam(rootTeamId, userId),
        commit: (summary) => ({
          ...summary,
          memberships: summary.memberships.filter((other) => other.userId !== userId),
        }),
      });
      companySummary.outdate(rootTeamId);
      teamInvitations.outdate(rootTeamId);
    },
    failureMessage: (failure) => resolveErrorMessage(failure),
  });

  function itemsFor(membership: OrgMembership): ContextMenuItem[] {
    const { userId, orgRole } = membership;
    if (!canManage || userId === ownId) {
      return [];
    }
    return [
      ...orgRoleSchema.options
        .filter((role) => role !== orgRole)
        .map((role) => ({
          id: `role-${role}`,
          label: t(ROLE_ACTIONS[role]),
          disabled: isSaving(membership),
          changesRights: true,
          onSelect: () => void changeRole(userId, role),
        })),
      { id: "sep-remove", separator: true },
      {
        id: "remove",
        label: t("Remove member"),
        destructive: true,
        onSelect: () => removal.ask({ userId, name: nameFor(userId) }),
      },
    ];
  }

  return { itemsFor, isSaving, removal, error, clearError };
}
