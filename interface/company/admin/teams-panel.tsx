import { teamHref } from "@shared/links/routes";
import type { Team } from "@shared/teams/teams";
import { isDepartment } from "@shared/teams/workspace";
import { useNavigate } from "react-router";
import { useTranslation } from "../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { createResource, useResource } from "../../data/resource";
import { TeamAvatar } from "../../kit/avatar";
import { FormAlert } from "../../kit/fields/form-alert";
import { LibraryRowPrimaryCell } from "../../kit/library/library-row";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { CompanyListSkeleton } from "../skeletons";
import { type CompanyColumn, CompanyTable, idOfRecord } from "../table";
import { useActiveCompany } from "../use-company";

type AdminTeam = Pick<Team, "id" | "name" | "kind" | "memberCount" | "avatarUrl">;

/** Every team of the company, including those that the admin isn't a member of. */
const adminTeams = createResource<string, readonly AdminTeam[]>({
  keyOf: (rootTeamId) => rootTeamId,
  teamOf: (rootTeamId) => rootTeamId,
  initial: [],
  read: async (rootTeamId) =>
    (await window.org.listAdminSubtree(rootTeamId)).teams.filter(({ id }) => id !== rootTeamId),
});

export function AdminTeamsPanel() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { rootTeamId } = useActiveCompany();
  const { data: teams, isLoading, error } = useResource(adminTeams, rootTeamId, { forceOnMount: true });
  const columns: CompanyColumn<AdminTeam>[] = [
    {
      header: t("Team"),
      cell: ({ id, name, avatarUrl }) => (
        <LibraryRowPrimaryCell title={name} mark={<TeamAvatar id={id} name={name} avatarUrl={avatarUrl} />} />
      ),
    },
    { header: t("Type"), width: "120px", cell: (team) => (isDepartment(team) ? t("Department") : t("Team")) },
    { header: t("People"), width: "70px", numeric: true, cell: ({ memberCount }) => memberCount },
  ];
  return (
    <>
      <FormAlert variant="error" message={error} />
      <AsyncContent {...SKELETON_LOADING_OPTIONS} loading={isLoading} fallback={<CompanyListSkeleton />}>
        {teams.length === 0 ? (
          <EmptyState
            compact
            align="start"
            icon="layers"
            title={t("No teams yet")}
            hint={t("Departments and the teams inside them show up here.")}
          />
        ) : (
          <CompanyTable
            label={t("Teams and Departments")}
            columns={columns}
            rows={teams}
            getId={idOfRecord}
            onOpen={({ id }) => void navigate(teamHref(id))}
          />
        )}
      </AsyncContent>
    </>
  );
}
