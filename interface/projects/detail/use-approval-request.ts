import type { Project } from "@shared/productivity/projects";
import type { Team } from "@shared/teams/teams";
import { getCompanyRootId } from "@shared/teams/workspace";
import { useNavigate } from "react-router";
import { approvalCreateHref, filterCompanyWorkspaces } from "../../core/company/links";
import { useTeams } from "../../core/teams/context";

function projectCompanyRootId(teamId: string | null, teams: readonly Team[]): string | undefined {
  const team = teams.find(({ id }) => id === teamId);
  const rootId = team && getCompanyRootId(team);
  return filterCompanyWorkspaces(teams).find(({ id }) => id === rootId)?.id;
}

/**
 * Returns a function that requests an approval. Undefined unless the project belongs to one of the user's companies.
 */
export function useProjectApprovalRequest({ id, teamId }: Project): (() => void) | undefined {
  const navigate = useNavigate();
  const rootId = projectCompanyRootId(teamId, useTeams().teams);
  return rootId
    ? () => void navigate(approvalCreateHref(rootId, { subjectKind: "project", subjectId: id }))
    : undefined;
}
