import type { Team } from "@shared/teams/teams";
import { useParams } from "react-router";
import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { countWaitingOnUser } from "../../company/approvals/model";
import { useCompanyApprovals } from "../../company/approvals/use-company-approvals";
import { formatWaitingApprovalsCount } from "../../company/approvals/waiting-count";
import { useDepartmentActions } from "../../company/departments/use-department-actions";
import { useOrgPermissions } from "../../company/permissions";
import { useOptionalCompany } from "../../company/use-company";
import { companyDepartmentsHref } from "../../core/company/links";
import { TeamAvatar } from "../../kit/avatar";
import { ContextMenu } from "../../kit/menus/context-menu";
import { useContextMenu, useIsGone } from "../../kit/menus/use-context-menu";
import { formatSidebarCount } from "../../kit/sidebar-count";
import { companyAdminNav, companyPrimaryNav, sortSidebarDepartments } from "./company";
import { SidebarNavLink } from "./sidebar-nav-link";
import { SidebarSection } from "./sidebar-section";

export function CompanySection() {
  const company = useOptionalCompany();
  const rootTeamId = useParams().rootTeamId ?? company?.rootTeamId;
  if (!rootTeamId) {
    return null;
  }
  const nav = { rootTeamId, onSelect: () => company?.setPreferredRootTeamId(rootTeamId) };
  return (
    <>
      <CompanyPrimaryNav {...nav} />
      <CompanyDepartmentsNav {...nav} departments={company?.rootTeamId === rootTeamId ? company.departments : []} />
      <CompanyAdminNav {...nav} />
    </>
  );
}

interface CompanyNavProps {
  rootTeamId: string;
  onSelect: () => void;
}

function useWaitingApprovalsCount(rootTeamId: string): string | null {
  const { user } = useAuth();
  const { items, hasMore } = useCompanyApprovals(rootTeamId, "waiting");
  return formatWaitingApprovalsCount(countWaitingOnUser(items, user?.id), hasMore);
}

function CompanyPrimaryNav({ rootTeamId, onSelect }: CompanyNavProps) {
  const { t } = useTranslation();
  const waiting = useWaitingApprovalsCount(rootTeamId);
  return (
    <SidebarSection label={t("Company")} headless>
      {companyPrimaryNav(rootTeamId).map(({ id, ...link }) => (
        <SidebarNavLink key={id} {...link} count={id === "approvals" ? waiting : null} onClick={onSelect} />
      ))}
    </SidebarSection>
  );
}

function CompanyDepartmentsNav({
  rootTeamId,
  departments,
  onSelect,
}: CompanyNavProps & { departments: readonly Team[] }) {
  const { t } = useTranslation();
  const menu = useContextMenu();
  const isGone = useIsGone(departments);
  const { itemsFor, dialogs } = useDepartmentActions(rootTeamId);
  return (
    <SidebarSection label={t("Departments")}>
      <SidebarNavLink
        to={companyDepartmentsHref(rootTeamId)}
        label={t("All departments")}
        icon="layers"
        end
        onClick={onSelect}
      />
      {sortSidebarDepartments(departments).map((department) => (
        <SidebarNavLink
          key={department.id}
          to={companyDepartmentsHref(rootTeamId, department.id)}
          label={department.name}
          leading={<TeamAvatar id={department.id} name={department.name} size="xs" />}
          count={formatSidebarCount(department.memberCount ?? 0)}
          onClick={onSelect}
          onContextMenu={(event) => menu.openAt(event, itemsFor(department), isGone(department.id))}
        />
      ))}
      <ContextMenu {...menu.state} onClose={menu.close} returnFocusRef={menu.returnFocusRef} />
      {dialogs}
    </SidebarSection>
  );
}

function CompanyAdminNav({ rootTeamId, onSelect }: CompanyNavProps) {
  const { t } = useTranslation();
  const { can } = useOrgPermissions(rootTeamId);
  const admin = companyAdminNav(rootTeamId, can("manageWorkspace"));
  return (
    admin && (
      <SidebarSection label={t("Admin", { context: "section" })}>
        <SidebarNavLink to={admin.to} label={admin.label} icon={admin.icon} onClick={onSelect} />
      </SidebarSection>
    )
  );
}
