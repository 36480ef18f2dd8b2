import type { Team } from "@shared/teams/teams";
import { isCompanyWorkspace } from "@shared/teams/workspace";
import { t } from "../../base/i18n";
import type { SelectOptionGroup } from "../../kit/menus/select-options";
import { sortByText } from "../sort-by-text";
import type { CompanyWork } from "../work/load";
import { findHiddenTeams, mapTeamsToScopes } from "../work/totals";
import { encodeReportScope, type ReportScope, type ReportType, reportScopeId } from "./config";
import { reportTypeSupportsScope } from "./kinds";

type Work = Pick<CompanyWork, "teams" | "projects" | "tasks">;

export interface ScopeSources extends Pick<CompanyWork, "teams" | "projects" | "refused"> {
  companyName: string;
  departments: readonly Team[];
}

export function scopeCompanyWork(work: Work, scope: ReportScope): Work {
  const { teams, projects, tasks } = work;
  const scopeId = reportScopeId(scope);
  if (!scopeId) {
    return work;
  }
  if (scope.kind === "project") {
    return {
      teams,
      projects: projects.filter(({ id }) => id === scopeId),
      tasks: tasks.filter(({ projectId }) => projectId === scopeId),
    };
  }
  const subtree = mapTeamsToScopes(teams, [{ id: scopeId }]);
  return {
    teams: teams.filter(({ id }) => subtree.has(id)),
    projects: projects.filter(({ teamId }) => subtree.has(teamId)),
    tasks: tasks.filter(({ teamId }) => subtree.has(teamId)),
  };
}

/** Leaves out teams that are hidden from the user, because their report would only contain zeros. */
export function buildReportScopeGroups(type: ReportType, sources: ScopeSources): SelectOptionGroup[] {
  const { companyName, departments, teams, projects } = sources;
  const hidden = findHiddenTeams(sources);
  const group = (kind: ReportScope["kind"], label: string, items: readonly { id: string; name: string }[]) => ({
    label,
    options: sortByText(
      items.filter(({ id }) => reportTypeSupportsScope(type, kind) && !hidden.has(id)),
      ({ name }) => name,
    ).map(({ id, name }) => ({ value: encodeReportScope({ kind, id }), label: name })),
  });
  const plainTeams = teams.filter((team) => !isCompanyWorkspace(team) && !departments.some(({ id }) => id === team.id));
  const namedProjects = projects.map(({ id, title }) => ({ id, name: title }));
  return [
    { label: t("Company"), options: [{ value: "company", label: companyName || t("Whole company") }] },
    group("department", t("Departments"), departments),
    group("team", t("Teams"), plainTeams),
    group("project", t("Projects"), namedProjects),
  ].filter(({ options }) => options.length > 0);
}

/** Undefined if the scope is the whole company or no longer exists. */
export function reportScopeName(
  scope: ReportScope,
  { teams, departments, projects }: ScopeSources,
): string | undefined {
  const isMeant = ({ id }: { id: string }) => id === reportScopeId(scope);
  return scope.kind === "project" ? projects.find(isMeant)?.title : [...teams, ...departments].find(isMeant)?.name;
}
