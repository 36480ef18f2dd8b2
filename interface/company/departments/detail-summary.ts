import { msg } from "@shared/i18n/msg";
import type { Team } from "@shared/teams/teams";
import { t } from "../../base/i18n";
import { sortByText } from "../sort-by-text";
import type { CompanyWork } from "../work/load";
import { findHiddenTeams, mapTeamsToScopes, summarizeDepartments } from "../work/totals";

export type DepartmentSummary = ReturnType<typeof summarizeDepartmentDetail>;

/** Work of deeper teams counts for the child team above them. The department's own tasks only count in the total. */
export function summarizeDepartmentDetail(departmentId: string, departments: readonly Team[], work: CompanyWork) {
  const children = work.teams.filter(({ parentTeamId }) => parentTeamId === departmentId);
  const totals = summarizeDepartments([...departments, ...children], work);
  const openTasksOf = (id: string) => totals.get(id)?.openTasks ?? 0;
  const teams = sortByText(children, ({ name }) => name).map((team) => ({ ...team, openTasks: openTasksOf(team.id) }));
  const departmentOf = mapTeamsToScopes(work.teams, departments);
  const projects = work.projects.filter(({ teamId }) => departmentOf.get(teamId) === departmentId);
  return {
    teams,
    /** Null if the user may not see them. */
    projects: findHiddenTeams(work).has(departmentId) ? null : sortByText(projects, ({ title }) => title),
    openTasks: teams.reduce((sum, team) => sum + team.openTasks, openTasksOf(departmentId)),
  };
}

export function departmentSummaryLine(memberCount: number, { teams, openTasks }: DepartmentSummary): string {
  const part = (count: number, one: string, many: string) =>
    count > 0 ? [count === 1 ? t(one) : t(many, { count })] : [];
  return [
    ...part(memberCount, msg("1 person"), msg("{{count}} people")),
    ...part(teams.length, msg("1 team"), msg("{{count}} teams")),
    ...part(openTasks, msg("1 open task"), msg("{{count}} open tasks")),
  ].join(" · ");
}
