import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import { companyAdminPath, companyHomePath } from "../../core/company/links";

export const COMPANY_PRIMARY_SEGMENTS = [
  { id: "home", segment: "", label: msg("Home"), icon: "home" },
  { id: "approvals", segment: "approvals", label: msg("Approvals"), icon: "checkcircle" },
  { id: "automations", segment: "automations", label: msg("Automations"), icon: "zap" },
  { id: "reports", segment: "reports", label: msg("Reports"), icon: "chart" },
  { id: "dashboards", segment: "dashboards", label: msg("Dashboards"), icon: "gauge" },
  { id: "templates", segment: "templates", label: msg("Templates"), icon: "grid" },
] as const;

export const companyPrimaryNav = (rootTeamId: string) =>
  COMPANY_PRIMARY_SEGMENTS.map(({ id, segment, label, icon }) => ({
    id,
    label: t(label),
    icon,
    to: companyHomePath(rootTeamId) + (segment && `/${segment}`),
    end: segment === "",
  }));

export const companyAdminNav = (rootTeamId: string, canManageWorkspace: boolean) =>
  canManageWorkspace
    ? ({ id: "admin", label: t("Company settings"), icon: "building", to: companyAdminPath(rootTeamId) } as const)
    : null;

export const sortSidebarDepartments = <Named extends { name: string }>(departments: readonly Named[]): Named[] =>
  departments.toSorted((a, b) => a.name.localeCompare(b.name));
