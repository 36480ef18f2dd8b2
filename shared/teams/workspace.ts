import type { Team } from "./teams";

type Place = Pick<Team, "id" | "parentTeamId" | "rootTeamId" | "workspaceKind">;

export const isCompanyWorkspace = (team: Pick<Place, "parentTeamId" | "workspaceKind">): boolean =>
  team.parentTeamId === null && team.workspaceKind === "company";

export const isDepartment = (team: Pick<Team, "kind">): boolean => team.kind === "department";

/**
 * Returns the root of the team's hierarchy. For a nested team, this may not be a company: check the user's companies.
 */
export function getCompanyRootId(team: Place): string | null {
  if (team.parentTeamId === null) {
    return isCompanyWorkspace(team) ? team.id : null;
  }
  return team.rootTeamId ?? null;
}
