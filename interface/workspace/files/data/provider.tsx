import { isServerUnreachableError } from "@shared/errors/connectivity";
import type { TeamFile } from "@shared/teams/files";
import { type ReactNode, useEffect, useState } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { provided } from "../../../base/provided";
import { useDebouncedValue } from "../../../base/use-debounced-value";
import { useResource } from "../../../data/resource";
import { subscribeSessionRecovery } from "../../../data/session-buses";
import { watchAccount } from "../../../data/write-queue";
import { useToast } from "../../../kit/toasts/toast-provider";
import { describeAdditions } from "./additions";
import { deleteTeamFile, renameTeamFile, teamFiles } from "./library";
import { type TeamFilesFilter, toTeamFileSource } from "./source-filter";
import { type TeamUploadProgress, type UploadProblem, uploadTeamFiles, useTeamUpload } from "./uploads";

interface TeamFiles {
  teamId: string;
  /** Guests only see files of tasks and messages. */
  isGuest: boolean;
  files: readonly TeamFile[];
  filter: TeamFilesFilter;
  setFilter: (change: Partial<TeamFilesFilter>) => void;
  /** Whether the list on screen may lack files because of the filter or the search. */
  isFiltered: boolean;
  isLoading: boolean;
  isRefreshing: boolean;
  /** The error of the last upload or rename, or else of loading the list. */
  error: string | null;
  isServerUnreachable: boolean;
  /** Reloads the list and removes earlier errors. */
  retry: () => Promise<void>;
  /** Shows its own result. */
  uploadFiles: (chosen: readonly File[]) => Promise<void>;
  deleteFile: (file: TeamFile) => Promise<void>;
  renameFile: (file: TeamFile, name: string) => Promise<TeamFile>;
}

const [TeamFilesContext, useTeamFiles] = provided<TeamFiles>("useTeamFiles", "TeamFilesProvider");

export { useTeamFiles };

const SEARCH_DELAY_MS = 180;

interface TeamFilesProviderProps {
  teamId: string;
  isGuest: boolean;
  children: ReactNode;
}

/** The files of a team. For another team, change the `key`. */
export function TeamFilesProvider({ teamId, isGuest, children }: TeamFilesProviderProps) {
  const { toast } = useToast();
  const [chosenFilter, setFilter] = useState<TeamFilesFilter>({ source: "all", search: "" });
  const filter = { ...chosenFilter, source: toTeamFileSource(chosenFilter.source, isGuest) };
  const search = useDebouncedValue(filter.search, SEARCH_DELAY_MS);
  const list = useResource(teamFiles, { teamId, isGuest, source: filter.source, search });
  const [problem, setProblem] = useState<UploadProblem | null>(null);
  // The error of an unreachable service must not stay on screen when the service answers again.
  useEffect(
    () =>
      subscribeSessionRecovery(() =>
        setProblem((current) => (isServerUnreachableError(current?.failure) ? null : current)),
      ),
    [],
  );

  async function uploadFiles(chosen: readonly File[]) {
    if (chosen.length === 0) {
      return;
    }
    const isSameAccount = watchAccount();
    setProblem(null);
    const outcome = await uploadTeamFiles(teamId, chosen, list.data);
    if (!isSameAccount()) {
      return;
    }
    if (outcome.problem) {
      setProblem(outcome.problem);
      toast.error(outcome.problem.message);
      return;
    }
    const news = describeAdditions(outcome);
    if (news) {
      toast[news.tone](news.message);
    }
  }

  const value: TeamFiles = {
    teamId,
    isGuest,
    files: list.data,
    filter,
    setFilter: (change) => setFilter((current) => ({ ...current, ...change })),
    // When the search is cleared, its result is still shown for a moment.
    isFiltered: filter.source !== "all" || `${filter.search}${search}`.trim() !== "",
    isLoading: list.isLoading,
    isRefreshing: list.isRefreshing,
    error: problem?.message ?? list.error,
    isServerUnreachable: isServerUnreachableError(problem ? problem.failure : list.failure),
    retry() {
      setProblem(null);
      return list.refresh();
    },
    uploadFiles,
    deleteFile(file) {
      setProblem(null);
      return deleteTeamFile(file);
    },
    async renameFile(file, name) {
      setProblem(null);
      try {
        return await renameTeamFile(file, name);
      } catch (failure) {
        setProblem({ message: resolveErrorMessage(failure, "Could not rename file"), failure });
        throw failure;
      }
    },
  };
  return <TeamFilesContext value={value}>{children}</TeamFilesContext>;
}

/** The progress of the upload. It changes many times per second, so only use it where it is shown. */
export const useUploadProgress = (): TeamUploadProgress | null => useTeamUpload(useTeamFiles().teamId);
