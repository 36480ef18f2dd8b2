import { isTeamGuest } from "@shared/teams/roles";
import { useTeamPage } from "../../../core/teams/page-context";
import { TeamFilesProvider } from "../data/provider";
import { TeamFilesPage } from "./page";

/** The files of the open team. */
export function TeamWorkFilesSection() {
  const { scope, callerRole } = useTeamPage();
  const isGuest = isTeamGuest(callerRole);
  return (
    <TeamFilesProvider key={`${scope.teamId}:${isGuest}`} teamId={scope.teamId} isGuest={isGuest}>
      <TeamFilesPage />
    </TeamFilesProvider>
  );
}
