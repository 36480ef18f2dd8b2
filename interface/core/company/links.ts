export const companyHomePath = (rootTeamId: string): string => `/company/${rootTeamId}`;

export const companyAdminPath = (rootTeamId: string, tab?: string): string =>
  `${companyHomePath(rootTeamId)}/admin${tab ? `/${tab}` : ""}`;

export const companyDepartmentsHref = (rootTeamId: string, departmentId?: string): string =>
  `${companyHomePath(rootTeamId)}/departments${departmentId ? `/${departmentId}` : ""}`;
