import type { Arguments } from "../api/operation";
import type { joinTeamApi } from "../api/teams";
import type { Team } from "../teams/teams";

export interface JoinTeamRequests {
  /** Fails with "TEAM_JOIN_REQUEST_EXISTS" where the team asks first: the request is filed then. */
  join(...args: Arguments<typeof joinTeamApi.operations.join>): Team;
}
