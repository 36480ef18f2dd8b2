import { useLocation } from "react-router";
import { PageShell, RdListSkeleton, SkeletonRegion } from "../../kit";
import { TasksRouteSkeleton } from "../../tasks/views/skeletons/page-skeleton";

export function DashboardOutletFallback() {
  const { pathname } = useLocation();
  return pathname.startsWith("/home/tasks") ? (
    <TasksRouteSkeleton />
  ) : (
    <PageShell key={pathname} tier="workspace">
      <SkeletonRegion label="Loading">
        <RdListSkeleton rows={6} />
      </SkeletonRegion>
    </PageShell>
  );
}
