import { msg } from "@shared/i18n/msg";
import { FIGMA_BROWSE_QUERY_MAX_LENGTH, type FigmaBrowseFile } from "@shared/integrations/figma";
import { toFailure } from "../../../data/failure-result";
import { useResource } from "../../../data/resource";
import { usePagedSearch } from "../../../data/use-paged-search";
import { figmaProjects } from "../../../integrations/figma/status";
import type { FigmaPickerSource } from "./picker-state";

export function useFigmaProjects({ source, teamId }: FigmaPickerSource) {
  const { data, error, failure, refresh } = useResource(figmaProjects, { sourceId: source.id, teamId });
  const failed = error === null ? null : toFailure(failure, "Could not load Figma projects");
  return {
    projects: data?.projects ?? [],
    isLoading: data === null && !failed,
    error: failed?.message ?? null,
    errorCode: failed?.code ?? null,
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
