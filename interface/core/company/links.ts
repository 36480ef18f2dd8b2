import type { Team } from "@shared/teams/teams";
import { isCompanyWorkspace } from "@shared/teams/workspace";

export const filterCompanyWorkspaces = (teams: readonly Team[]): Team[] => teams.filter(isCompanyWorkspace);

export const companyHomePath = (rootTeamId: string): string => `/company/${rootTeamId}`;

export const companyAdminPath = (rootTeamId: string, tab?: string): string =>
  `${companyHomePath(rootTeamId)}/admin${tab ? `/${tab}` : ""}`;

export const companyDepartmentsHref = (rootTeamId: string, departmentId?: string): string =>
  `${companyHomePath(rootTeamId)}/departments${departmentId ? `/${departmentId}` : ""}`;

export const approvalCreateHref = (
  rootTeamId: string,
  prefill?: { subjectKind: "task" | "project" | "template"; subjectId: string },
): string => `${companyHomePath(rootTeamId)}/approvals/new${prefill ? `?${new URLSearchParams(prefill)}` : ""}`;

export const approvalRequestHref = (rootTeamId: string, requestId: string): string =>
  `${companyHomePath(rootTeamId)}/approvals/${encodeURIComponent(requestId)}`;
