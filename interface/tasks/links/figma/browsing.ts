import { msg } from "@shared/i18n/msg";
import { FIGMA_BROWSE_QUERY_MAX_LENGTH, type FigmaBrowseFile } from "@shared/integrations/figma";
import { useState } from "react";
import { toFailure } from "../../../data/failure-result";
import { usePagedSearch } from "../../../data/use-paged-search";
import { useStaleResource } from "../../../data/use-stale-resource";
import { figmaProjectsCache } from "../../../integrations/figma/status";
import type { FigmaPickerSource } from "./picker-state";

export function useFigmaProjects({ key, source, teamId }: FigmaPickerSource) {
  const [lastCode, setLastCode] = useState<string | null>(null);
  const { data, error, refresh } = useStaleResource({
    cache: figmaProjectsCache,
    key,
    initial: null,
    fetcher: () =>
      teamId ? window.figma.teamListSourceProjects(teamId, source.id) : window.figma.listSourceProjects(source.id),
    resolveError(failure) {
      const { code, message } = toFailure(failure, "Could not load Figma projects");
      setLastCode(code);
      return message;
    },
  });
  return {
    projects: data?.projects ?? [],
    isLoading: data === null && error === null,
    error,
    errorCode: error === null ? null : lastCode,
    retry: () => refresh({ force: true }),
  };
}

export const useFigmaFiles = ({ key, source, teamId }: FigmaPickerSource, projectId: string | null, query: string) =>
  usePagedSearch<FigmaBrowseFile>({
    scope: projectId && `${key}:${projectId}`,
    query,
    maxQueryLength: FIGMA_BROWSE_QUERY_MAX_LENGTH,
    keyOf: ({ fileKey }) => fileKey,
    fallbacks: { first: msg("Could not load Figma files"), more: msg("Could not load more Figma files") },
    async fetchPage(request) {
      const { files, nextCursor } = await (teamId
        ? window.figma.teamListProjectFiles(teamId, source.id, projectId ?? "", request)
        : window.figma.listProjectFiles(source.id, projectId ?? "", request));
      return { items: files, nextCursor };
    },
  });
