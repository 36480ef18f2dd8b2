import { type ReactNode, useCallback, useMemo, useState } from "react";
import { useParams, useSearchParams } from "react-router";
import { writeStoredText } from "../base/stored-text";
import { useStaleResource } from "../data/use-stale-resource";
import { CompanyContext } from "../shell/layout/contexts";
import { useTeams } from "../teams/context";
import {
  companySummaryCache,
  EMPTY_COMPANY_SUMMARY,
  fetchCompanySummary,
  filterCompanyWorkspaces,
  PREFERRED_COMPANY_KEY,
  readPreferredRootTeamId,
  resolveActiveCompanyRootId,
  teamSubtreeCache,
} from "./context";

export function CompanyProvider({ children }: { children: ReactNode }) {
  const { teams } = useTeams();
  const params = useParams();
  const [query] = useSearchParams();
  const [preferredId, setPreferredId] = useState(readPreferredRootTeamId);

  const companies = useMemo(() => filterCompanyWorkspaces(teams), [teams]);
  const rootTeamId = resolveActiveCompanyRootId(companies, params.rootTeamId ?? query.get("company"), preferredId);
  const key = rootTeamId ?? "none";

  const {
    data: summary,
    isLoading,
    isRefreshing,
    error,
    refresh: refreshSummary,
  } = useStaleResource({
    cache: companySummaryCache,
    key,
    enabled: rootTeamId !== null,
    initial: EMPTY_COMPANY_SUMMARY,
    fallback: () => EMPTY_COMPANY_SUMMARY,
    fetcher: () => fetchCompanySummary(key),
  });

  const refresh = useCallback(
    (options?: { force?: boolean }) => {
      if (options?.force) {
        teamSubtreeCache.invalidate(key);
      }
      return refreshSummary(options);
    },
    [key, refreshSummary],
  );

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
