import type { OrgMembership } from "@shared/company/organisation";
import { useMemo, useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { Avatar } from "../../kit/avatar";
import { Button } from "../../kit/button";
import { Chip } from "../../kit/chip";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { FormAlert } from "../../kit/fields/form-alert";
import { filterByQuery } from "../../kit/fields/list-search";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { useSpokenHits } from "../../kit/fields/use-spoken-hits";
import { LibraryRowPrimaryCell } from "../../kit/library/library-row";
import { RdIcon } from "../../kit/rd-icon";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { PendingInvitesSection } from "../../teams/invites/pending-invites-section";
import { useTeamInvitations } from "../../teams/invites/use-team-invitations";
import { type CompanyDirectory, useCompanyMemberDirectory } from "../directory";
import { formatOrgRoleLabel } from "../labels";
import { useOrgPermissions } from "../permissions";
import { CompanyListSkeleton } from "../skeletons";
import { type CompanyColumn, CompanyTable } from "../table";
import { useActiveCompany } from "../use-company";
import { AdminHeader } from "./header";
import { useMemberActions } from "./use-member-actions";

const inviteCode = lazyModule(() => import("../../teams/invites/add-member-dialog"));

export function AdminMembersPanel() {
  const { t } = useTranslation();
  const ownId = useAuth().user?.id ?? "";
  const { rootTeamId, memberships, isLoading, refresh } = useActiveCompany();
  const canInvite = useOrgPermissions(rootTeamId).can("inviteMembers");
  const directory = useCompanyMemberDirectory(rootTeamId);
  const actions = useMemberActions(rootTeamId, directory.nameApart);
  const invites = useTeamInvitations(canInvite ? rootTeamId : null, { revokedMessage: t("Invitation revoked") });
  const [search, setSearch] = useState("");
  const [isInviting, setInviting] = useState(false);
  const invite = useLazyModule(inviteCode, isInviting);

  const headerActions = (
    <>
      <ListSearchField
        size="sm"
        placeholder={t("Search members")}
        aria-label={t("Search members")}
        value={search}
        onChange={setSearch}
      />
      {canInvite && (
        <Button variant="primary" onClick={() => setInviting(true)}>
          <RdIcon name="userplus" size="sm" />
          <span>{t("Invite people")}</span>
        </Button>
      )}
    </>
  );
  return (
    <>
      <AdminHeader label={t("Members")} meta={memberships.length > 0 && memberships.length} actions={headerActions} />
      <FormAlert variant="error" message={actions.error} onDismiss={actions.clearError} />
      <AsyncContent
        {...SKELETON_LOADING_OPTIONS}
        loading={isLoading || directory.isLoading}
        fallback={<CompanyListSkeleton />}
      >
        <MembersList search={search} directory={directory} actions={actions} />
        <PendingInvitesSection
          pending={invites.pending}
          customRoles={[]}
          onCopyCode={invites.copyInviteCode}
          onRevoke={invites.revoking.ask}
        />
      </AsyncContent>
      {invite && (
        <invite.AddMemberDialog
          open={isInviting}
          teamId={rootTeamId}
          members={directory.members}
          customRoles={[]}
          // Whoever manages the company has at least an admin's rights here, whatever their role in the root team.
          callerRole={directory.memberByUserId.get(ownId)?.role === "owner" ? "owner" : "admin"}
          invitations={invites.invitations}
          onClose={() => setInviting(false)}
          onUpdated={() => {
            void refresh({ force: true });
            void invites.refresh({ force: true });
          }}
        />
      )}
      <ConfirmDialog
        {...actions.removal.dialog}
        tone="danger"
        title={t("Remove member?")}
        message={t("{{name}} will lose access to every workspace in the company.", {
          name: actions.removal.subject?.name,
        })}
        confirmLabel={t("Remove member")}
      />
      <ConfirmDialog
        {...invites.revoking.dialog}
        tone="danger"
        title={t("Revoke invitation?")}
        message={t("The invite link stops working immediately.")}
        confirmLabel={t("Revoke invite")}
      />
    </>
  );
}

interface MembersListProps {
  search: string;
  directory: CompanyDirectory;
  actions: ReturnType<typeof useMemberActions>;
}

const userIdOf = ({ userId }: OrgMembership) => userId;

function MembersList({ search, directory: { memberByUserId, nameFor, nameApart }, actions }: MembersListProps) {
  const { t } = useTranslation();
  const { memberships, unread } = useActiveCompany();
  const listed = useMemo(
    () =>
      filterByQuery(memberships, search, ({ userId, user }) => [
        memberByUserId.get(userId)?.user?.username ?? user?.username,
        userId,
      ]),
    [memberships, search, memberByUserId],
  );
  useSpokenHits(search, listed.length);

  if (memberships.length === 0) {
    return (
      !unread.has("memberships") && (
        <EmptyState compact title={t("No members yet")} hint={t("People show up here once they join the company.")} />
      )
    );
  }
  if (listed.length === 0) {
    return (
      <EmptyState
        compact
        title={t("No members match your search")}
        hint={t("Try a different name or clear the search.")}
      />
    );
  }
  const columns: CompanyColumn<OrgMembership>[] = [
    {
      header: t("Member"),
      cell: ({ userId, user }) => (
        <LibraryRowPrimaryCell
          title={nameApart(userId)}
          mark={<Avatar id={userId} name={nameFor(userId)} avatarUrl={user?.avatarUrl} />}
        />
      ),
    },
    { header: t("Role"), width: "104px", cell: ({ orgRole }) => <Chip>{formatOrgRoleLabel(orgRole)}</Chip> },
  ];
  return (
    <CompanyTable
      label={t("Members")}
      columns={columns}
      rows={listed}
      getId={userIdOf}
      menu={{
        itemsFor: actions.itemsFor,
        labelFor: ({ userId }) => t("Actions for {{name}}", { name: nameApart(userId) }),
        isBusy: actions.isSaving,
      }}
    />
  );
}
