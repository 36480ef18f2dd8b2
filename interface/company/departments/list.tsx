import type { Team } from "@shared/teams/teams";
import { type ReactNode, useMemo } from "react";
import { useNavigate } from "react-router";
import { useTranslation } from "../../base/i18n";
import { companyDepartmentsHref } from "../../core/company/links";
import { TeamAvatar } from "../../kit/avatar";
import { Chip } from "../../kit/chip";
import { LibraryRowPrimaryCell } from "../../kit/library/library-row";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { EmptyState } from "../../kit/states/empty-state";
import { type CompanyColumn, CompanyTable, idOfRecord } from "../table";
import { useActiveCompany } from "../use-company";
import type { CompanyWork } from "../work/load";
import { type CompanyWorkTotals, summarizeDepartments } from "../work/totals";

interface CompanyDepartmentsProps {
  work: CompanyWork;
  /** Only shown to those who may create a department. */
  emptyHint?: string;
  emptyAction: ReactNode;
  /** Set if it is a section of a larger page. */
  compact?: boolean;
  menuItemsFor?: (department: Team) => readonly ContextMenuItem[];
}

/**
 * The company's departments with their work. Renders nothing if they can't be loaded, since the page shows an error
 * then.
 */
export function CompanyDepartments({ work, emptyHint, emptyAction, compact, menuItemsFor }: CompanyDepartmentsProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { rootTeamId, departments, unread } = useActiveCompany();
  const totals = useMemo(() => (work.isRead ? summarizeDepartments(departments, work) : null), [departments, work]);

  if (departments.length === 0) {
    return (
      !unread.has("departments") && (
        <EmptyState
          compact={compact}
          icon="layers"
          title={t("No departments yet")}
          hint={(emptyAction && emptyHint) || t("Departments group your company's teams by function.")}
          action={emptyAction}
        />
      )
    );
  }
  const columns: CompanyColumn<Team>[] = [
    {
      header: t("Department"),
      cell: ({ id, name, avatarUrl }) => (
        <LibraryRowPrimaryCell title={name} mark={<TeamAvatar id={id} name={name} avatarUrl={avatarUrl} />} />
      ),
    },
    { header: t("People"), width: "70px", cell: ({ memberCount }) => memberCount },
    { header: t("Open", { context: "tasks" }), width: "80px", cell: ({ id }) => totals?.get(id)?.openTasks },
    { header: t("Projects"), width: "120px", cell: ({ id }) => <ProjectsCell totals={totals?.get(id)} /> },
  ];
  return (
    <CompanyTable
      label={t("Departments")}
      columns={columns}
      rows={departments}
      getId={idOfRecord}
      onOpen={({ id }) => void navigate(companyDepartmentsHref(rootTeamId, id))}
      menu={
        menuItemsFor && { itemsFor: menuItemsFor, labelFor: ({ name }) => t("More actions for {{name}}", { name }) }
      }
    />
  );
}

function ProjectsCell({ totals }: { totals: CompanyWorkTotals | undefined }) {
  const { t } = useTranslation();
  if (!totals?.activeProjects) {
    return null;
  }
  return totals.atRiskProjects > 0 ? (
    <Chip variant="status" tone="warning">
      {t("{{count}} at risk", { count: totals.atRiskProjects })}
    </Chip>
  ) : (
    <Chip variant="status" tone="success">
      {t("On track")}
    </Chip>
  );
}
