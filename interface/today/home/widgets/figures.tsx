import { ROUTINES_LIBRARY_HREF } from "@shared/links/personal-items";
import { useNavigate } from "react-router";
import { useTranslation } from "../../../base/i18n";
import { RdRow } from "../../../kit/rows/rd-row";
import { MetricCard, MetricCardSkeleton } from "../../../kit/states/metric-card";
import { useHabits } from "../../../personal/habits/provider";
import { useRoutines } from "../../../personal/routines/provider";
import { useProductivityScore } from "../../insights/score";
import type { WidgetProps } from "../board/context";
import { HomeWidgetFrame } from "../board/frame";
import { doneOf, useHabitItems, useRoutineItems } from "../day/check-items";
import { useDay } from "../day/providers";
import { RowMeter, WidgetEmpty } from "./pieces";

export function ProgressWidget({ item }: WidgetProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { dueToday, doneToday, todayKey, isWhole } = useDay();
  const isLoading = [useHabits(), useRoutines()].some((store) => store.isLoading) || !isWhole;
  const rows = [
    { label: t("Tasks"), href: "/home/tasks", done: doneToday.length, total: dueToday.length },
    { label: t("Habits"), href: "/home/habits", ...doneOf(useHabitItems(todayKey)) },
    { label: t("Routines"), href: ROUTINES_LIBRARY_HREF, ...doneOf(useRoutineItems()) },
  ].filter(({ total }) => total > 0);
  return (
    <HomeWidgetFrame item={item} loading={{ active: isLoading, label: t("Loading progress") }}>
      {rows.length > 0 ? (
        <div className="widget-progress">
          {rows.map(({ label, href, done, total }) => (
            <RdRow
              key={href}
              title={label}
              trailing={
                <RowMeter
                  percent={Math.round((done * 100) / total)}
                  label={t("{{done}} of {{total}}", { done, total })}
                />
              }
              onOpen={() => navigate(href)}
            />
          ))}
        </div>
      ) : (
        <WidgetEmpty
          icon="gauge"
          title={t("Nothing scheduled today")}
          hint={t("Tasks due today, habits, and routines add up here.")}
        />
      )}
    </HomeWidgetFrame>
  );
}

export function InsightsWidget({ item }: WidgetProps) {
  const { t } = useTranslation();
  const {
    overdue: { length: overdue },
    isWhole,
  } = useDay();
  const { taskStats, score, isLoading } = useProductivityScore();
  const { open, completedThisWeek } = taskStats;
  return (
    <HomeWidgetFrame item={item} loading={{ active: !isWhole, label: t("Loading insights") }}>
      <div className="metric-strip">
        <MetricCard variant="embedded" label={t("Open", { context: "tasks" })} value={open} />
        <MetricCard variant="embedded" label={t("Overdue")} value={overdue} tone={overdue > 0 ? "danger" : "neutral"} />
        <MetricCard variant="embedded" label={t("Done this week")} value={completedThisWeek} />
        {isLoading ? (
          <MetricCardSkeleton variant="embedded" />
        ) : (
          <MetricCard variant="embedded" label={t("Score")} value={score} />
        )}
      </div>
    </HomeWidgetFrame>
  );
}
