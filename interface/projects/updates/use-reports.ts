import type { Project } from "@shared/productivity/projects";
import { useAuth } from "../../auth/auth-context";
import { noteRateLimitedFromError } from "../../base/rate-limit";
import { useResource } from "../../data/resource";
import { reportIsPublished } from "./model";
import { reportLists } from "./report-lists";

export type ProjectStatusReports = ReturnType<typeof useProjectStatusReports>;

export function useProjectStatusReports(project: Project, enabled: boolean) {
  const userId = useAuth().user?.id;
  const { data, isLoading, isUnavailable, error, busy, refresh } = useResource(
    reportLists,
    enabled ? { project } : null,
  );
  const published = data.reports.filter(reportIsPublished);
  const ownDrafts = data.reports.filter((report) => !reportIsPublished(report) && report.authorUserId === userId);
  return {
    published,
    visible: [...ownDrafts, ...published],
    isLoading,
    /** Only set if there are no reports to show. */
    loadError: isUnavailable ? error : null,
    /** The ids of reports that are being saved. */
    busy,
    hasMore: data.hasMore,
    retry: () => refresh(),
    /** After an error, the list and its "load more" button stay as they are. */
    async loadMore() {
      try {
        await reportLists.load({ project, pages: data.pages + 1 }, { force: true });
      } catch (failure) {
        noteRateLimitedFromError(failure);
        throw failure;
      }
    },
  };
}
