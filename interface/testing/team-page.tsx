import type { Bridge } from "@shared/ipc/bridge";
import type { Team } from "@shared/teams/teams";
import { render } from "@testing-library/react";
import { vi } from "vitest";
import { App } from "../start/app";
import { type BridgeParts, installBridge, maja } from "./bridge";
import { aMember } from "./teams";
// Loaded here, so that it doesn't count towards a test's time.
import "../shell/routes/authenticated-routes";
import "../teams/page/team-detail-page";

type Teams = Bridge["teams"];

/**
 * A service with these teams. Those with a role are in the user's list. `teams` can be changed later. `open` renders
 * the whole client at an address.
 */
export function serveTeams(...teams: Team[]) {
  const requests = {
    list: vi.fn<Teams["list"]>(async ({ parentTeamId } = {}) => ({
      teams: teams.filter((team) => team.callerRole && (!parentTeamId || team.parentTeamId === parentTeamId)),
    })),
    get: vi.fn<Teams["get"]>(
      async (teamId) => teams.find(({ id }) => id === teamId) ?? Promise.reject({ code: "TEAM_NOT_FOUND" }),
    ),
    listMembers: vi.fn<Teams["listMembers"]>(async () => ({ members: [aMember("priya")] })),
    listChannels: vi.fn<Teams["listChannels"]>(async () => ({ channels: [] })),
    listRoles: vi.fn<Teams["listRoles"]>(async () => ({ roles: [] })),
    listInvitations: vi.fn<Teams["listInvitations"]>(async () => ({ invitations: [] })),
  };
  function open(route: string, parts: BridgeParts = {}) {
    location.hash = route;
    const mainProcess = installBridge(
      {
        ...parts,
        teams: { ...requests, discover: async () => ({ teams: [], total: 0 }), ...parts.teams },
        tasks: { listByTeam: async () => ({ tasks: [] }), ...parts.tasks },
      },
      maja,
    );
    render(<App />);
    return mainProcess;
  }
  return { ...requests, teams, open };
}
