import { id } from "@shared/common/fields";
import type { Team } from "@shared/teams/teams";
import { ApiClientError } from "../api/api-client-error";
import { createApiClient } from "../api/client";
import type { ApiClientConfig } from "../api/request";
import { parseIpcPayload } from "./failure";
import { handleAuthIpc, handleRequests } from "./handle";
import { forgetInflight } from "./shared-reads";

export async function joinTeam(config: ApiClientConfig, teamId: unknown, payload: unknown): Promise<Team> {
  const [{ joinTeamApi }, { joinTeamRequestSchema }] = await Promise.all([
    import("@shared/api/teams"),
    import("@shared/teams/join-requests"),
  ]);
  const { join } = createApiClient(joinTeamApi, config);
  const request = parseIpcPayload(joinTeamRequestSchema, payload);
  const answer = await join(parseIpcPayload(id, teamId), request).finally(() => forgetInflight("teams:"));
  if ("status" in answer) {
    // There is no team to open yet. Trying again would give this same error.
    throw new ApiClientError("The request to join is filed", "TEAM_JOIN_REQUEST_EXISTS", 200);
  }
  return answer;
}

export function registerJoinTeamHandler(config: ApiClientConfig): void {
  handleRequests("teams", { join: (teamId, payload) => handleAuthIpc(() => joinTeam(config, teamId, payload)) });
}
