import type { Arguments } from "../api/operation";
import type { joinTeamApi } from "../api/teams";
import type { Team } from "../teams/teams";

export interface JoinTeamRequests {
  /**
   * If the team has to approve new members, this sends the request to join and rejects with "TEAM_JOIN_REQUEST_EXISTS".
   */
  join(...args: Arguments<typeof joinTeamApi.operations.join>): Team;
}
