import { useSearchParams } from "react-router";
import { parseWorkspaceDataScope, type WorkspaceDataScope } from "../../app/routes/scope";
import { useTranslation } from "../../base/i18n";
import { MetricStripSkeleton, PageShell, RdListSkeleton, SkeletonBlock, SkeletonRegion } from "../../kit";
import "./skeletons.css";

export function InsightsPageSkeleton({ scope }: { scope?: WorkspaceDataScope }) {
  const [query] = useSearchParams();
  return (
    <PageShell tier="workspace">
      <InsightsScopeSkeleton scope={scope ?? parseWorkspaceDataScope(query.get("scope"))} />
    </PageShell>
  );
}

const Card = () => <SkeletonBlock width="100%" height={200} radius={10} />;

function InsightsScopeSkeleton({ scope }: { scope: WorkspaceDataScope }) {
  const { t } = useTranslation();
  return scope === "teams" ? (
    <SkeletonRegion label={t("Loading team insights")} className="insights-skeleton">
      <MetricStripSkeleton count={3} />
      <RdListSkeleton rows={3} lead="avatar" meta />
    </SkeletonRegion>
  ) : (
    <SkeletonRegion label={t("Loading insights")} className="insights-skeleton">
      <MetricStripSkeleton />
      <div className="metric-strip">
        <Card />
        <Card />
      </div>
      <Card />
    </SkeletonRegion>
  );
}
