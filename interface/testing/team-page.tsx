import type { Bridge } from "@shared/ipc/bridge";
import type { Team } from "@shared/teams/teams";
import { render } from "@testing-library/react";
import { HashRouter, Route, Routes, useParams } from "react-router";
import { vi } from "vitest";
import { AuthProvider } from "../auth/auth-provider";
import { type Provider, withProviders } from "../base/provided";
import { CallSessionProvider } from "../calls/session/provider";
import { TeamsProvider } from "../core/teams/teams-provider";
import { LifeContextProvider } from "../data/life-context";
import { SyncProvider } from "../data/sync-provider";
import { UnsavedChangesProvider } from "../kit/dialog/unsaved-changes";
import { ToastProvider } from "../kit/toasts/toast-provider";
import { TrustSafetyProvider } from "../shell/hosts/trust-safety/provider";
import { TeamSidebarNav } from "../shell/navigation/teams/team-nav";
import { TasksProvider } from "../tasks/store/provider";
import TeamDetailPage from "../teams/page/team-detail-page";
import { type BridgeParts, installBridge, maja } from "./bridge";
import { SignedIn } from "./task-store";
import { aMember } from "./teams";

type Teams = Bridge["teams"];

/** What a team's page uses of the window around it. The whole window would take several times as long to load. */
const PROVIDERS: readonly Provider[] = [
  ToastProvider,
  ({ children }) => <AuthProvider preloadPage={() => {}}>{children}</AuthProvider>,
  UnsavedChangesProvider,
  ({ children }) => <HashRouter useTransitions={false}>{children}</HashRouter>,
  SignedIn,
  LifeContextProvider,
  SyncProvider,
  TrustSafetyProvider,
  TeamsProvider,
  TasksProvider,
  CallSessionProvider,
];

/** With the team's own navigation, which reads the same data. */
function TeamPage() {
  const { teamId = "" } = useParams();
  return (
    <>
      <TeamSidebarNav teamId={teamId} />
      <TeamDetailPage />
    </>
  );
}

/**
 * A service with these teams. Those with a role are in the user's list. `teams` can be changed later. `open` renders
 * the page of a team at an address.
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
  /** Returns the main process. */
  const serve = (parts: BridgeParts = {}) =>
    installBridge(
      {
        ...parts,
        teams: { ...requests, discover: async () => ({ teams: [], total: 0 }), ...parts.teams },
        tasks: { listByTeam: async () => ({ tasks: [] }), ...parts.tasks },
      },
      maja,
    );
  function open(route: string, parts?: BridgeParts) {
    location.hash = route;
    const mainProcess = serve(parts);
    render(
      withProviders(
        PROVIDERS,
        <Routes>
          <Route path="/home/teams/:teamId" element={<TeamPage />} />
          <Route path="*" element={null} />
        </Routes>,
      ),
    );
    return mainProcess;
  }
  return { ...requests, teams, serve, open };
}
