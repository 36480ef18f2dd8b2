import { useMemo } from "react";
import { useLocation } from "react-router";

/** The project in the page's address. If there is one, the tasks page only shows its tasks. */
export function useProjectLockedFilter(): { isLocked: boolean; lockedProjectId: string | null } {
  const query = new URLSearchParams(useLocation().search);
  const lockedProjectId = (query.get("locked") === "1" && query.get("project")) || null;
  return useMemo(() => ({ isLocked: lockedProjectId !== null, lockedProjectId }), [lockedProjectId]);
}

export const allowsProjectReorder = (filterProjectId: string | null, lockId: string | null): boolean =>
  filterProjectId === null || filterProjectId === lockId;
