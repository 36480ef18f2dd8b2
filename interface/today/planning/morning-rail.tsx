import { MAX_FOCUS_GOALS } from "@shared/productivity/planning-prefs";
import { useMemo } from "react";
import { Link } from "react-router";
import { useTranslation } from "../../base/i18n";
import { formatMonthlySlotCount, monthlyFocusGoalToggle } from "../../core/planning/slots";
import { usePlanningPrefs } from "../../core/planning/store";
import { PlanningSyncIndicator } from "../../core/planning/sync-indicator";
import { RdIcon } from "../../kit/rd-icon";
import { RdGroupHeader, RdRow } from "../../kit/rows/rd-row";
import { RdListSkeleton } from "../../kit/rows/row-skeletons";
import { useGoals } from "../../personal/goals/provider";
import { isGoalActive } from "../../personal/goals/rules";
import { buildTaskRowListCheckClassName } from "../../tasks/model/row-rules";
import { useDay } from "../home/day/providers";
import { calendarEventsIn } from "./figures";

export function MorningRail() {
  const { t } = useTranslation();
  return (
    <aside className="rail" aria-label={t("Plan details")}>
      <FocusGoals />
      <CalendarToday />
    </aside>
  );
}

function FocusGoals() {
  const { t } = useTranslation();
  const { goals, isLoading, isUnavailable } = useGoals();
  const { prefs, isRead, setFocusGoalIds } = usePlanningPrefs();
  const active = goals.filter(isGoalActive);
  const selected = prefs.focusGoalIds.filter((id) => active.some((goal) => goal.id === id));
  return (
    <section className="rd-group" aria-label={t("Focus goals")}>
      <div className="rd-group__head">
        <RdIcon name="target" size="sm" />
        <span>{t("Focus goals")}</span>
        {active.length > 0 && isRead && (
          <span className="count">{formatMonthlySlotCount(selected.length, MAX_FOCUS_GOALS)}</span>
        )}
        <PlanningSyncIndicator />
      </div>
      {active.map(({ id, title, progressPercent }) => {
        const isChosen = selected.includes(id);
        const hasNoRoom = !isChosen && selected.length >= MAX_FOCUS_GOALS;
        return (
          <RdRow
            key={id}
            className="focus-goal"
            title={title}
            meta={`${progressPercent}%`}
            leading={
              <button
                type="button"
                className={buildTaskRowListCheckClassName(isChosen)}
                aria-label={isChosen ? t("Remove {{title}} from focus", { title }) : t("Focus on {{title}}", { title })}
                title={hasNoRoom ? t("You can focus on up to three goals") : undefined}
                disabled={hasNoRoom || !isRead}
                onClick={() => setFocusGoalIds(monthlyFocusGoalToggle(selected, id, MAX_FOCUS_GOALS))}
              />
            }
          />
        );
      })}
      {isLoading && <RdListSkeleton rows={2} lead="square" />}
      {active.length === 0 && !isLoading && !isUnavailable && (
        <Link className="rd-add" to="/home/goals?create=1">
          <RdIcon name="plus" size="sm" />
          {t("Add a goal")}
        </Link>
      )}
    </section>
  );
}

function CalendarToday() {
  const { t } = useTranslation();
  const { dueToday } = useDay();
  const events = useMemo(() => calendarEventsIn(dueToday), [dueToday]);
  return (
    events.length > 0 && (
      <section className="rd-group" aria-label={t("On your calendar")}>
        <RdGroupHeader icon="calendar" label={t("On your calendar")} />
        {events.map(({ task, time }) => (
          <p key={task.id} className="rail__row">
            <span className="num">{time}</span>
            {task.title}
          </p>
        ))}
      </section>
    )
  );
}
