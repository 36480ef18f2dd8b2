import type { ReactNode } from "react";
import { useSearchParams } from "react-router";
import { parseWorkspaceDataScope } from "../../app/routes/scope";
import { useTranslation } from "../../base/i18n";
import { PageShell } from "../../kit/page/page-shell";
import { RdListSkeleton } from "../../kit/rows/row-skeletons";
import { MetricStripSkeleton } from "../../kit/states/metric-card";
import { repeated, SkeletonBlock, SkeletonRegion, SkeletonText } from "../../kit/states/skeleton";
import { InsightsPageHeader } from "./header";
import { TeamsInsightsSkeleton } from "./teams/skeleton";
import "../../kit/charts/card.css";
import "./insights.css";

const COLUMN_HEIGHTS = [56, 88, 40, 104, 72, 24, 48];

const ignore = () => {};

export function InsightsPageSkeleton() {
  const { t } = useTranslation();
  const [query] = useSearchParams();
  const scope = parseWorkspaceDataScope(query.get("scope"));
  const inert = { onScopeChange: ignore, onPeriodChange: ignore, onTeamsRangeChange: ignore };
  return (
    <PageShell
      tier="workspace"
      containerClassName="insights-tier"
      header={<InsightsPageHeader {...inert} scope={scope} period="week" teamsRange="4w" />}
    >
      {scope === "teams" ? (
        <SkeletonRegion label={t("Loading team insights")}>
          <TeamsInsightsSkeleton />
        </SkeletonRegion>
      ) : (
        <SkeletonRegion label={t("Loading insights")}>
          <div className="insights">
            <InsightsYouSkeleton />
            <CardSkeleton end={<SkeletonBlock width={132} height={28} radius={7} />}>
              <ScoreSkeleton />
              <CompletionHistorySkeleton />
            </CardSkeleton>
          </div>
        </SkeletonRegion>
      )}
    </PageShell>
  );
}

const CardSkeleton = ({ end, children }: { end?: ReactNode; children: ReactNode }) => (
  <div className="chart-card">
    <div className="chart-card__head">
      <SkeletonText width={120} />
      {end}
    </div>
    {children}
  </div>
);

export const InsightsYouSkeleton = () => (
  <div className="insights insights--loading" aria-hidden="true">
    <MetricStripSkeleton />
    <div className="insights__pair">
      <CardSkeleton end={<SkeletonText width="40%" />}>
        <div className="insights__columns">
          {repeated(COLUMN_HEIGHTS.length, (index) => (
            <SkeletonBlock width={28} height={COLUMN_HEIGHTS[index]} radius={4} />
          ))}
        </div>
      </CardSkeleton>
      <CardSkeleton>
        <RdListSkeleton rows={4} lead="dot" meta />
      </CardSkeleton>
    </div>
  </div>
);

export const ScoreSkeleton = () => (
  <div className="score" aria-hidden="true">
    <SkeletonBlock width={180} height={38} radius={7} />
  </div>
);

export const CompletionHistorySkeleton = () => (
  <div className="trend-skeleton" aria-hidden="true">
    <SkeletonText width={180} />
    <SkeletonBlock width="100%" radius={7} />
    <div>
      {repeated(6, () => (
        <SkeletonText width={36} />
      ))}
    </div>
  </div>
);
