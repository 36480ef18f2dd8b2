import { isTeamGuest } from "@shared/teams/roles";
import { useTeamPage } from "../../../core/teams/page-context";
import { TeamFilesProvider } from "../data/provider";
import { TeamFilesPage } from "./page";

/** The files of the open team. */
export function TeamWorkFilesSection() {
  const { scope, callerRole } = useTeamPage();
  return (
    <TeamFilesProvider key={scope.teamId} teamId={scope.teamId} isGuest={isTeamGuest(callerRole)}>
      <TeamFilesPage />
    </TeamFilesProvider>
  );
}
