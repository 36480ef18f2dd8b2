import { projectHref, teamDetailHref } from "@shared/links/routes";
import type { Project } from "@shared/productivity/projects";
import type { Team } from "@shared/teams/teams";
import { type ReactNode, useMemo } from "react";
import { useNavigate, useParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { ProjectHealthLabel } from "../../core/projects/health";
import { useTeams } from "../../core/teams/context";
import { TeamAvatar } from "../../kit/avatar";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { LibraryRowPrimaryCell } from "../../kit/library/library-row";
import { DetailHeader } from "../../kit/page/detail-header";
import { Hero } from "../../kit/page/hero";
import { PageShell } from "../../kit/page/page-shell";
import { RdIcon } from "../../kit/rd-icon";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { companySectionTrail } from "../labels";
import { CompanyLoadAlert } from "../load-alert";
import { CompanySection } from "../section";
import { CompanyListSkeleton } from "../skeletons";
import { type CompanyColumn, CompanyTable, idOfRecord } from "../table";
import { useActiveCompany } from "../use-company";
import type { CompanyWork } from "../work/load";
import { useCompanyWork } from "../work/use-company-work";
import { type DepartmentSummary, departmentSummaryLine, summarizeDepartmentDetail } from "./detail-summary";
import { useDepartmentActions } from "./use-department-actions";

export function DepartmentDetailPage() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { departmentId } = useParams();
  const { rootTeamId, departments, unread, isLoading } = useActiveCompany();
  const work = useCompanyWork(rootTeamId);
  const trail = companySectionTrail(rootTeamId, "departments");
  const actions = useDepartmentActions(rootTeamId, {
    onDepartmentPage: true,
    onDeleted: () => void navigate(trail.backTo),
  });
  const department = departments.find(({ id }) => id === departmentId);

  const header = (
    <DetailHeader
      {...trail}
      current={department?.name ?? t("Department")}
      actions={department && <ButtonLink to={teamDetailHref(department.id)}>{t("Open team workspace")}</ButtonLink>}
      menu={
        department && {
          label: t("More actions for {{name}}", { name: department.name }),
          items: actions.itemsFor(department),
        }
      }
    />
  );
  return (
    <PageShell tier="workspace" header={header}>
      <CompanyLoadAlert work={work} />
      <AsyncContent
        {...SKELETON_LOADING_OPTIONS}
        loading={isLoading || work.isLoading}
        fallback={<CompanyListSkeleton rows={4} />}
      >
        {department && <DepartmentBody department={department} work={work.work} canManage={actions.canManage} />}
        {!department && !unread.has("departments") && (
          <EmptyState
            icon="layers"
            title={t("This department isn't here anymore")}
            hint={t("It may have been renamed or deleted.")}
            action={<ButtonLink to={trail.backTo}>{t("All departments")}</ButtonLink>}
          />
        )}
      </AsyncContent>
      {actions.dialogs}
    </PageShell>
  );
}

function DepartmentBody({ department, work, canManage }: { department: Team; work: CompanyWork; canManage: boolean }) {
  const { t } = useTranslation();
  const { openCreateModal } = useTeams();
  const { departments } = useActiveCompany();
  const { id, name, avatarUrl, memberCount } = department;
  const summary = useMemo(() => summarizeDepartmentDetail(id, departments, work), [id, departments, work]);
  const hasTeams = summary.teams.length > 0;
  const newTeam = canManage && (
    <Button size={hasTeams ? "sm" : "md"} onClick={() => openCreateModal(id)}>
      <RdIcon name="plus" size="sm" />
      {t("New team")}
    </Button>
  );
  return (
    <div className="company-sections">
      <Hero title={name} mark={<TeamAvatar size="lg" id={id} name={name} avatarUrl={avatarUrl} />}>
        {departmentSummaryLine(memberCount ?? 0, summary)}
      </Hero>
      {work.isRead && (
        <>
          <CompanySection title={t("Teams")} action={hasTeams && newTeam}>
            <DepartmentTeams teams={summary.teams} newTeam={newTeam} />
          </CompanySection>
          {summary.projects && (
            <CompanySection title={t("Projects")}>
              <DepartmentProjects projects={summary.projects} />
            </CompanySection>
          )}
        </>
      )}
    </div>
  );
}

function DepartmentTeams({ teams, newTeam }: Pick<DepartmentSummary, "teams"> & { newTeam: ReactNode }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  if (teams.length === 0) {
    return (
      <EmptyState
        compact
        title={t("No teams in this department yet")}
        hint={t("Teams created inside it show up here.")}
        action={newTeam}
      />
    );
  }
  const columns: CompanyColumn<(typeof teams)[number]>[] = [
    {
      header: t("Team"),
      cell: ({ id, name }) => <LibraryRowPrimaryCell title={name} mark={<TeamAvatar id={id} name={name} />} />,
    },
    { header: t("People"), width: "80px", cell: ({ memberCount }) => memberCount },
    { header: t("Open", { context: "tasks" }), width: "80px", cell: ({ openTasks }) => openTasks > 0 && openTasks },
  ];
  return (
    <CompanyTable
      label={t("Teams")}
      columns={columns}
      rows={teams}
      getId={idOfRecord}
      onOpen={({ id }) => void navigate(teamDetailHref(id))}
    />
  );
}

function DepartmentProjects({ projects }: { projects: readonly Project[] }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  if (projects.length === 0) {
    return (
      <EmptyState
        compact
        title={t("No active projects")}
        hint={t("Projects in this department's teams show up here.")}
      />
    );
  }
  const columns: CompanyColumn<Project>[] = [
    { header: t("Project"), cell: ({ title }) => <LibraryRowPrimaryCell title={title} icon="folder" /> },
    { header: t("Health"), width: "120px", cell: ({ health }) => <ProjectHealthLabel health={health} /> },
  ];
  return (
    <CompanyTable
      label={t("Projects")}
      columns={columns}
      rows={projects}
      getId={idOfRecord}
      onOpen={(project) => void navigate(projectHref(project))}
    />
  );
}
