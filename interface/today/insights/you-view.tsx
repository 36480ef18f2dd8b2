import { msg } from "@shared/i18n/msg";
import { useTranslation } from "../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { Columns, RankedBars } from "../../kit/charts/bars";
import { ChartCard } from "../../kit/charts/card";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { MetricCard, MetricCardSkeleton } from "../../kit/states/metric-card";
import { DayLoadError } from "../home/day/load-error";
import { useDay } from "../home/day/providers";
import type { InsightsPeriod } from "./periods";
import { InsightsYouSkeleton } from "./skeletons";
import { InsightsTrendsCard } from "./trend/card";
import { useInsightsSummary } from "./use-summary";

const CATEGORY_LIMIT = 5;
const PERIOD_NOUNS: Record<InsightsPeriod, string> = {
  week: msg("week"),
  month: msg("month"),
  quarter: msg("quarter"),
};

export function InsightsYouContent({ period }: { period: InsightsPeriod }) {
  const { t } = useTranslation();
  const { isWhole } = useDay();
  return (
    <>
      <DayLoadError />
      <AsyncContent
        {...SKELETON_LOADING_OPTIONS}
        loading={!isWhole}
        label={t("Loading insights")}
        fallback={<InsightsYouSkeleton />}
      >
        <PeriodFigures period={period} />
      </AsyncContent>
      <InsightsTrendsCard period={period} />
    </>
  );
}

function PeriodFigures({ period }: { period: InsightsPeriod }) {
  const { t } = useTranslation();
  const { completedCount, metrics, awaitsHabits, bars, barsSummary, categories } = useInsightsSummary(period);
  return (
    <div className="insights">
      <div className="metric-strip">
        {metrics.map((metric) => (
          <MetricCard key={metric.label} {...metric} />
        ))}
        {awaitsHabits && <MetricCardSkeleton />}
      </div>
      {completedCount > 0 ? (
        <div className="insights__pair">
          <ChartCard title={t("Completed per day")} caption={barsSummary}>
            <Columns
              name={t("Completed per day: {{summary}}", { summary: barsSummary })}
              bars={bars}
              dense={bars.length > 7}
            />
          </ChartCard>
          <ChartCard title={t("By category")}>
            <RankedBars
              bars={categories.slice(0, CATEGORY_LIMIT).map(({ name, count, color }) => ({
                label: name,
                value: count,
                color: color ?? "var(--text-tertiary)",
              }))}
            />
          </ChartCard>
        </div>
      ) : (
        <div className="chart-card">
          <EmptyState
            compact
            icon="chart"
            title={t("Nothing completed this {{period}} yet", { period: t(PERIOD_NOUNS[period]) })}
            hint={t("Finished tasks show up here by day and by category.")}
          />
        </div>
      )}
    </div>
  );
}
