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
  async read({ rootTeamId, withTasks }) {
    const work = await loadCompanyWorkData(rootTeamId, { withTasks });
    if (!work.isRead) {
      throw work.error;
    }
    return work;
  },
});

/** Every showing puts it together anew, which costs no request for a team whose lists are fresh. */
function useWork(key: WorkKey | null) {
  const { data: work, isLoading, error, refresh } = useResource(companyWork, key, { forceOnMount: true });
  const isIncomplete = work.error !== null;
  useSessionRecoveryRefresh(() => refresh({ force: true }), isIncomplete);
  return { work, isLoading, error: error ?? (isIncomplete ? resolveWorkError(work.error) : null), refresh };
}

/** Whoever counts it shows `error`, and no figures unless `work.isRead`. */
export const useCompanyWork = (rootTeamId: string | null) =>
  useWork(rootTeamId ? { rootTeamId, withTasks: true } : null);

/** The same without the tasks, which are most of it. */
export const useCompanyProjects = (rootTeamId: string | null) =>
  useWork(rootTeamId ? { rootTeamId, withTasks: false } : null);
