import { type ReactNode, useCallback, useMemo, useState } from "react";
import { useParams, useSearchParams } from "react-router";
import { writeStoredText } from "../base/stored-text";
import { filterCompanyWorkspaces } from "../core/company/links";
import { useTeams } from "../core/teams/context";
import { teamSubtreeCache } from "../core/teams/data/subtree";
import { onTeamsDataChanged } from "../data/data-events";
import { useStaleResource } from "../data/use-stale-resource";
import { useSyncInvalidation } from "../data/use-sync-invalidation";
import {
  companySummaryCache,
  EMPTY_COMPANY_SUMMARY,
  fetchCompanySummary,
  PREFERRED_COMPANY_KEY,
  readPreferredRootTeamId,
  resolveActiveCompanyRootId,
} from "./context";
import { CompanyContext } from "./use-company";

export function CompanyProvider({ children }: { children: ReactNode }) {
  const { teams } = useTeams();
  const params = useParams();
  const [query] = useSearchParams();
  const [preferredId, setPreferredId] = useState(readPreferredRootTeamId);

  const companies = useMemo(() => filterCompanyWorkspaces(teams), [teams]);
  const rootTeamId = resolveActiveCompanyRootId(companies, params.rootTeamId ?? query.get("company"), preferredId);
  const key = rootTeamId ?? "none";

  const resource = useStaleResource({
    cache: companySummaryCache,
    key,
    enabled: rootTeamId !== null,
    initial: EMPTY_COMPANY_SUMMARY,
    fallback: () => EMPTY_COMPANY_SUMMARY,
    fetcher() {
      if (companySummaryCache.get(key)?.outdated) {
        teamSubtreeCache.invalidate(key);
      }
      return fetchCompanySummary(key);
    },
  });
  const { data: summary, isLoading, isRefreshing, error, refresh } = resource;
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
