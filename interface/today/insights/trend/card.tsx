import { useTranslation } from "../../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../../base/use-smooth-loading";
import { ChartCard } from "../../../kit/charts/card";
import { FormAlert } from "../../../kit/fields/form-alert";
import { SegmentedControl } from "../../../kit/fields/segmented-control";
import { RdIcon } from "../../../kit/rd-icon";
import { AsyncContent } from "../../../kit/states/async-content";
import type { InsightsPeriod } from "../periods";
import { formatProductivityScoreDelta, useProductivityScore } from "../score";
import { CompletionHistorySkeleton, ScoreSkeleton } from "../skeletons";
import { useCompletionAnalytics } from "./analytics";
import { CompletionTrendChart } from "./chart";
import { CHART_TYPE_OPTIONS, completionChartType } from "./chart-type";
import "./trend.css";

export function InsightsTrendsCard({ period }: { period: InsightsPeriod }) {
  const { t } = useTranslation();
  const { range, data, isLoading, error } = useCompletionAnalytics(period);
  const type = completionChartType.useValue();
  return (
    <ChartCard
      title={t("Trends and productivity score")}
      actions={
        <SegmentedControl
          ariaLabel={t("Chart type")}
          options={CHART_TYPE_OPTIONS.map((option) => ({ ...option, label: t(option.label) }))}
          value={type}
          onChange={completionChartType.write}
        />
      }
    >
      <Score />
      {error && <FormAlert variant="error" message={error} />}
      <AsyncContent
        {...SKELETON_LOADING_OPTIONS}
        loading={isLoading}
        label={t("Loading completion trend")}
        fallback={<CompletionHistorySkeleton />}
      >
        <CompletionTrendChart {...range} buckets={data.buckets} totalCompleted={data.totalCompleted} type={type} />
      </AsyncContent>
    </ChartCard>
  );
}

function Score() {
  const { t } = useTranslation();
  const { score, previousScore, isLoading } = useProductivityScore();
  const explanation = t(
    "Scored from tasks finished this week, overdue work, habit check-ins, goal progress, and routines.",
  );
  if (isLoading) {
    return <ScoreSkeleton />;
  }
  return (
    <div className="score">
      <span className="score__value">{score}</span>
      <span className="score__label">
        {t("Productivity score")}
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users have no other way to the explanation */}
        <span role="img" tabIndex={0} title={explanation}>
          <RdIcon name="info" size="sm" />
        </span>
      </span>
      <span className="score__delta">{formatProductivityScoreDelta(score, previousScore)}</span>
    </div>
  );
}
