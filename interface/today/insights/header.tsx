import { msg } from "@shared/i18n/msg";
import type { WorkspaceDataScope } from "../../app/routes/scope";
import { translateLabels, useTranslation } from "../../base/i18n";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { AppSelect } from "../../kit/menus/app-select";
import { PageHeader } from "../../kit/page/page-header";
import type { InsightsPeriod } from "./periods";

const SCOPE_OPTIONS = [
  { value: "you", label: msg("You") },
  { value: "teams", label: msg("Teams") },
] as const;

const PERIOD_OPTIONS = [
  { value: "week", label: msg("Week") },
  { value: "month", label: msg("Month") },
  { value: "quarter", label: msg("Quarter") },
] as const;

const RANGE_OPTIONS = [
  { value: "1w", label: msg("Last week") },
  { value: "4w", label: msg("Last 4 weeks") },
  { value: "12w", label: msg("Last 12 weeks") },
] as const;

export type TeamsInsightsRange = (typeof RANGE_OPTIONS)[number]["value"];

interface InsightsPageHeaderProps {
  scope: WorkspaceDataScope;
  onScopeChange: (scope: WorkspaceDataScope) => void;
  period: InsightsPeriod;
  onPeriodChange: (period: InsightsPeriod) => void;
  teamsRange: TeamsInsightsRange;
  onTeamsRangeChange: (range: TeamsInsightsRange) => void;
}

export function InsightsPageHeader({ scope, period, teamsRange, ...on }: InsightsPageHeaderProps) {
  const { t } = useTranslation();
  return (
    <PageHeader
      title={t("Insights")}
      afterTitle={
        <SegmentedControl
          ariaLabel={t("Insights for")}
          options={translateLabels(SCOPE_OPTIONS, t)}
          value={scope}
          onChange={on.onScopeChange}
        />
      }
      actions={
        scope === "you" ? (
          <SegmentedControl
            ariaLabel={t("Period")}
            options={translateLabels(PERIOD_OPTIONS, t)}
            value={period}
            onChange={on.onPeriodChange}
          />
        ) : (
          <AppSelect
            size="sm"
            aria-label={t("Insights range")}
            options={translateLabels(RANGE_OPTIONS, t)}
            value={teamsRange}
            onChange={(chosen) =>
              on.onTeamsRangeChange(RANGE_OPTIONS.find(({ value }) => value === chosen)?.value ?? teamsRange)
            }
          />
        )
      }
    />
  );
}
