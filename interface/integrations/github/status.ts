import type { GithubConnectionStatus } from "@shared/integrations/github";
import { createTeamResource, useIntegration } from "../kit/resource";

export const GITHUB_NOT_CONNECTED: GithubConnectionStatus = { connected: false };

export const githubStatus = createTeamResource({
  initial: GITHUB_NOT_CONNECTED,
  read: (teamId) => window.githubIntegration.getStatus(teamId),
});

/** Until the service has answered, the account counts as not connected. */
export function useGithubStatus(teamId: string) {
  const { value, ...state } = useIntegration(githubStatus, teamId);
  return { status: value, ...state };
}
