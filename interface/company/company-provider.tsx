import { type ReactNode, useCallback, useMemo, useState } from "react";
import { useParams, useSearchParams } from "react-router";
import { resolveErrorMessage } from "../base/error-messages";
import { writeStoredText } from "../base/stored-text";
import { filterCompanyWorkspaces } from "../core/company/links";
import { useTeams } from "../core/teams/context";
import { onTeamsDataChanged } from "../data/data-events";
import { useResource } from "../data/resource";
import { useSessionRecoveryRefresh } from "../data/use-session-recovery-refresh";
import { useSyncInvalidation } from "../data/use-sync-invalidation";
import { PREFERRED_COMPANY_KEY, readPreferredRootTeamId, resolveActiveCompanyRootId } from "./context";
import { companySummary } from "./summary";
import { CompanyContext } from "./use-company";

export function CompanyProvider({ children }: { children: ReactNode }) {
  const { teams } = useTeams();
  const params = useParams();
  const [query] = useSearchParams();
  const [preferredId, setPreferredId] = useState(readPreferredRootTeamId);

  const companies = useMemo(() => filterCompanyWorkspaces(teams), [teams]);
  const rootTeamId = resolveActiveCompanyRootId(companies, params.rootTeamId ?? query.get("company"), preferredId);

  const resource = useResource(companySummary, rootTeamId);
  const { data: summary, isLoading, isRefreshing, refresh } = resource;
  const [partFailure] = summary.unread.values();
  const error = resource.error ?? (partFailure ? resolveErrorMessage(partFailure) : null);
  useSessionRecoveryRefresh(() => refresh({ force: true }), Boolean(partFailure));
  useSyncInvalidation(refresh, onTeamsDataChanged, {
    enabled: rootTeamId !== null,
    mode: "force",
    shouldHandle: (change) =>
      change?.teamId
        ? change.scope !== "channels" && summary.departments.some(({ id }) => id === change.teamId)
        : change?.scope === "full",
  });

  const setPreferredRootTeamId = useCallback((id: string) => {
    setPreferredId(id);
    writeStoredText(PREFERRED_COMPANY_KEY, id);
  }, []);

  const value = useMemo(
    () => ({
      ...summary,
      rootTeamId,
      company: companies.find(({ id }) => id === rootTeamId) ?? null,
      companies,
      isLoading,
      isRefreshing,
      error,
      setPreferredRootTeamId,
      refresh,
    }),
    [summary, rootTeamId, companies, isLoading, isRefreshing, error, setPreferredRootTeamId, refresh],
  );
  return <CompanyContext value={value}>{children}</CompanyContext>;
}
