import { resolveErrorMessage } from "../../base/error-messages";
import { createResource, useResource } from "../../data/resource";
import { useSessionRecoveryRefresh } from "../../data/use-session-recovery-refresh";
import { type CompanyWork, EMPTY_COMPANY_WORK, loadCompanyWorkData } from "./load";

interface WorkKey {
  rootTeamId: string;
  withTasks: boolean;
}

const resolveWorkError = (failure: unknown) => resolveErrorMessage(failure, "Could not load company work.");

export const companyWork = createResource<WorkKey, CompanyWork>({
  keyOf: ({ rootTeamId, withTasks }) => `${rootTeamId}:${withTasks ? "all" : "projects"}`,
  teamOf: ({ rootTeamId }) => rootTeamId,
  initial: EMPTY_COMPANY_WORK,
  resolveError: resolveWorkError,
  async read({ rootTeamId, withTasks }, held) {
    const work = await loadCompanyWorkData(rootTeamId, { withTasks, held });
    if (!work.isRead) {
      throw work.error;
    }
    return work;
  },
});

/** Combines the teams' lists each time it is shown. Fresh lists cause no requests. */
function useWork(key: WorkKey | null) {
  const { data: work, isLoading, error, refresh } = useResource(companyWork, key, { forceOnMount: true });
  const isIncomplete = work.error !== null;
  useSessionRecoveryRefresh(() => refresh({ force: true }), isIncomplete);
  return { work, isLoading, error: error ?? (isIncomplete ? resolveWorkError(work.error) : null), refresh };
}

/** Callers have to show `error`, and no figures unless `work.isRead`. */
export const useCompanyWork = (rootTeamId: string | null) =>
  useWork(rootTeamId ? { rootTeamId, withTasks: true } : null);

/** Without the tasks, which are most of the data. */
export const useCompanyProjects = (rootTeamId: string | null) =>
  useWork(rootTeamId ? { rootTeamId, withTasks: false } : null);
