import { useLocation } from "react-router";
import { PageShell, RdListSkeleton, SkeletonRegion } from "../../kit";

export const DashboardOutletFallback = () => (
  <PageShell key={useLocation().pathname} tier="workspace">
    <SkeletonRegion label="Loading">
      <RdListSkeleton rows={6} />
    </SkeletonRegion>
  </PageShell>
);
