import type { CompletionBucket } from "@shared/productivity/analytics";
import { formatChartSummary } from "@shared/productivity/insights";
import { useTranslation } from "../../../base/i18n";
import { ChartTable } from "../../../kit/charts/bars";
import type { CompletionRange } from "../periods";
import type { CompletionChartType } from "./chart-type";
import { shouldShowTrendLabel, trendLabelOffsetPercent } from "./geometry";
import { CompletionTrendPlot } from "./plot";
import {
  cumulativeCompletionBuckets,
  fillCompletionBuckets,
  formatCompletionBucketLabel,
  formatTaskCount,
} from "./series";

interface CompletionTrendChartProps extends CompletionRange {
  buckets: readonly CompletionBucket[];
  totalCompleted: number;
  type: CompletionChartType;
}

export function CompletionTrendChart({ buckets, totalCompleted, from, to, type }: CompletionTrendChartProps) {
  const { t } = useTranslation();
  const isTotal = type === "cumulative";
  const daily = fillCompletionBuckets(from, to, buckets);
  const running = cumulativeCompletionBuckets(daily);
  const series = (isTotal ? running : daily).map(({ date, count }) => ({
    label: formatCompletionBucketLabel(date),
    value: count,
  }));
  const caption = `${formatTaskCount(totalCompleted || (running.at(-1)?.count ?? 0))} completed in this period`;
  const summary = formatChartSummary(
    isTotal ? "Productivity trend, running total" : "Productivity trend",
    series,
    caption,
  );
  return (
    <div className="trend">
      <p className="trend__caption">{caption}</p>
      <ChartTable
        caption={summary}
        headers={[t("Date"), isTotal ? t("Completed so far") : t("Completed tasks")]}
        bars={series}
      />
      <CompletionTrendPlot series={series} type={type} ariaLabel={summary} />
      <div className="trend__days" aria-hidden="true">
        {series.map(
          ({ label }, index) =>
            shouldShowTrendLabel(index, series.length) && (
              <span key={label} style={{ left: `${trendLabelOffsetPercent(index, series.length)}%` }}>
                {label}
              </span>
            ),
        )}
      </div>
    </div>
  );
}
