import type { Project } from "@shared/productivity/projects";
import type { Task } from "@shared/productivity/tasks";
import type { Team } from "@shared/teams/teams";
import type { CompanyWork } from "./load";

export interface CompanyWorkTotals {
  openTasks: number;
  activeProjects: number;
  atRiskProjects: number;
}

type Work = Pick<CompanyWork, "teams" | "projects" | "tasks" | "refused">;
type Scopes = readonly { id: string }[];

export const isProjectAtRisk = ({ health }: Pick<Project, "health">): boolean =>
  health === "at_risk" || health === "off_track";

const isOpen = ({ status }: Task) => status !== "done";

export const summarizeCompanyWork = ({ tasks, projects }: Pick<Work, "tasks" | "projects">): CompanyWorkTotals => ({
  openTasks: tasks.filter(isOpen).length,
  activeProjects: projects.length,
  atRiskProjects: projects.filter(isProjectAtRisk).length,
});

/** Maps each team's id to the nearest scope at or above it. Teams outside all scopes are left out. */
export function mapTeamsToScopes(teams: readonly Team[], scopes: Scopes): ReadonlyMap<string | null, string> {
  const parentOf = new Map(teams.map(({ id, parentTeamId }) => [id, parentTeamId]));
  const scopeOf = new Map<string | null, string>(scopes.map(({ id }) => [id, id]));
  for (const team of teams) {
    const passed = new Set<string>();
    let id: string | null = team.id;
    while (id && !scopeOf.has(id) && !passed.has(id)) {
      passed.add(id);
      id = parentOf.get(id) ?? null;
    }
    const scope = scopeOf.get(id);
    if (scope) {
      scopeOf.set(team.id, scope);
    }
  }
  return scopeOf;
}

/** The teams whose work the user may not see, not even that of a team below them. It is unknown, not 0. */
export function findHiddenTeams({ teams, refused }: Pick<Work, "teams" | "refused">): ReadonlySet<string> {
  const parentOf = new Map(teams.map(({ id, parentTeamId }) => [id, parentTeamId]));
  const hidden = new Set(refused);
  for (const team of teams) {
    let id: string | null = refused.has(team.id) ? null : team.parentTeamId;
    while (id && hidden.delete(id)) {
      id = parentOf.get(id) ?? null;
    }
  }
  return hidden;
}

type DepartmentTotals = ReadonlyMap<string, CompanyWorkTotals>;

/** Several pages show the same totals of thousands of tasks. */
const latestTotals = new WeakMap<Work, { departments: Scopes; totals: DepartmentTotals }>();

/** Has an entry for every department that isn't hidden from the user. Work outside of departments isn't counted. */
export function summarizeDepartments(departments: Scopes, work: Work): DepartmentTotals {
  const latest = latestTotals.get(work);
  if (latest?.departments === departments) {
    return latest.totals;
  }
  const hidden = findHiddenTeams(work);
  const totals = new Map(
    departments
      .filter(({ id }) => !hidden.has(id))
      .map(({ id }) => [id, { openTasks: 0, activeProjects: 0, atRiskProjects: 0 }]),
  );
  const scopeOf = mapTeamsToScopes(work.teams, departments);
  const count = (items: readonly Pick<Task, "teamId">[], counter: keyof CompanyWorkTotals) => {
    for (const { teamId } of items) {
      const own = totals.get(scopeOf.get(teamId) ?? "");
      if (own) {
        own[counter] += 1;
      }
    }
  };
  count(work.tasks.filter(isOpen), "openTasks");
  count(work.projects, "activeProjects");
  count(work.projects.filter(isProjectAtRisk), "atRiskProjects");
  latestTotals.set(work, { departments, totals });
  return totals;
}
