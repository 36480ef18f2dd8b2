import { useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { getPlatformModifierKey } from "../../base/platform-keys";
import { Button } from "../../kit/button";
import { addDays } from "../../kit/dates/days";
import { formatWeekdayMonthDay } from "../../kit/dates/format";
import { RdIcon } from "../../kit/rd-icon";
import { RdListSkeleton } from "../../kit/rows/row-skeletons";
import { buildTaskRowDueClassName } from "../../tasks/model/row-rules";
import { useOpenNewTaskOn } from "../../tasks/store/new-task";
import { formatOverdueLabel } from "../home/day/labels";
import { TodayLoopProviders, useDay } from "../home/day/providers";
import { backlogCandidates, formatEstimate, plannedSummary, sumEstimateHours } from "./figures";
import { RitualFrame } from "./frame";
import { RitualFoldedGroup, RitualGroup } from "./groups";
import { MorningRail } from "./morning-rail";
import { type RitualCellProps, RitualTaskList } from "./task-list";
import { useRitualTaskActions } from "./use-task-actions";

export const MorningPlanningPage = () => (
  <TodayLoopProviders>
    <MorningPlanSheet />
  </TodayLoopProviders>
);

function MorningPlanSheet() {
  const { t } = useTranslation();
  const { tasks, now, todayKey, overdue, dueToday, openToday, isLoading, isWhole } = useDay();
  const actions = useRitualTaskActions();
  const openNewTaskOn = useOpenNewTaskOn();
  const backlog = useMemo(() => backlogCandidates(tasks, now), [tasks, now]);
  const hours = sumEstimateHours(openToday);
  return (
    <RitualFrame
      kind="morning"
      title={t("Plan your day")}
      icon="sunrise"
      summary={isWhole && plannedSummary(openToday.length, hours)}
      finishLabel={
        <>
          {t("Start the day")}
          <span className="ritual-key" aria-hidden="true">
            {getPlatformModifierKey()} ↵
          </span>
        </>
      }
    >
      <div className="today">
        <div className="today__main">
          {overdue.length > 0 && (
            <RitualGroup
              danger
              label={t("Carried over")}
              count={overdue.length}
              moveAll={{ label: t("Move all to today"), onClick: () => actions.moveToDay(overdue, now, "today") }}
            >
              <RitualTaskList tasks={overdue} actions={actions} due={OverdueDay} buttons={TodayOrLater} />
            </RitualGroup>
          )}
          <RitualGroup
            label={t("Today")}
            count={hours === null ? dueToday.length : `${dueToday.length} · ${formatEstimate(hours)}`}
          >
            {isLoading ? (
              <RdListSkeleton rows={3} lead="check" />
            ) : (
              <RitualTaskList tasks={dueToday} actions={actions} />
            )}
            <button type="button" className="rd-add" onClick={() => openNewTaskOn(todayKey)}>
              <RdIcon name="plus" size="sm" />
              {t("Add a task for today")}
            </button>
          </RitualGroup>
          <RitualFoldedGroup label={t("Pick from backlog")} count={backlog.total}>
            <RitualTaskList tasks={backlog.shown} actions={actions} due={ComingDay} buttons={ToToday} />
          </RitualFoldedGroup>
        </div>
        <MorningRail />
      </div>
    </RitualFrame>
  );
}

const OverdueDay = ({ task: { dueDate }, now }: RitualCellProps) =>
  dueDate && <span className={buildTaskRowDueClassName("overdue")}>{formatOverdueLabel(dueDate, now)}</span>;

const ComingDay = ({ task: { dueDate } }: RitualCellProps) =>
  dueDate && <span className={buildTaskRowDueClassName("default")}>{formatWeekdayMonthDay(new Date(dueDate))}</span>;

function ToToday({ task, now, busy, moveToDay }: RitualCellProps) {
  const { t } = useTranslation();
  return (
    <Button size="sm" disabled={busy} onClick={() => moveToDay([task], now, "today")}>
      {t("Today")}
    </Button>
  );
}

function TodayOrLater(cell: RitualCellProps) {
  const { t } = useTranslation();
  const { task, now, busy, moveToDay } = cell;
  return (
    <>
      <ToToday {...cell} />
      <Button
        variant="ghost"
        size="sm"
        title={t("Move to tomorrow")}
        disabled={busy}
        onClick={() => moveToDay([task], addDays(now, 1), "tomorrow")}
      >
        {t("Later")}
      </Button>
    </>
  );
}
