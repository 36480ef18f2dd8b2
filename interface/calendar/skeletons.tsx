import { useSearchParams } from "react-router";
import { useTranslation } from "../base/i18n";
import { parseCalendarUrlState } from "../core/calendar/address";
import { TasksCalendarSkeleton } from "../core/calendar/grid/skeleton";
import { readCalendarSourcePref } from "../core/calendar/source";
import { MONTHLY_PLAN_SLOT_LIMIT } from "../core/planning/slots";
import { readPaneSize } from "../kit/panes/stored-pane-size";
import { RdGroupHeader } from "../kit/rows/rd-row";
import { RdListSkeleton, RdRowSkeleton, SkeletonLine } from "../kit/rows/row-skeletons";
import { SkeletonRegion, SkeletonText } from "../kit/states/skeleton";
import { CALENDAR_PLAN_RAIL_RESIZE, readPlanRailHidden, showPlanRail } from "./plan-rail";
import "./layout.css";

type Lead = "check" | "dot";

export function CalendarPageSkeleton() {
  const { t } = useTranslation();
  const { mode, anchor } = parseCalendarUrlState(useSearchParams()[0], readCalendarSourcePref());
  return (
    <SkeletonRegion label={t("Loading calendar")} className="cal-workspace">
      <div className="cal-workspace__panes">
        <TasksCalendarSkeleton mode={mode} anchor={anchor} />
        {showPlanRail(mode, readPlanRailHidden()) && <MonthPlanRailSkeleton />}
      </div>
    </SkeletonRegion>
  );
}

export function MonthPlanRailSkeleton() {
  const { t } = useTranslation();
  const width = { [CALENDAR_PLAN_RAIL_RESIZE.cssVarName]: `${readPaneSize(CALENDAR_PLAN_RAIL_RESIZE)}px` };
  return (
    <div className="plan-rail" style={width} aria-hidden="true">
      <RailSectionSkeleton title={t("Month focus")} lead="dot" />
      <RailSectionSkeleton title={t("Top priorities")} lead="check" />
      <RdGroupHeader label={t("Month note")} />
      <SkeletonLine width="72%" className="plan-rail__note" />
    </div>
  );
}

export const RailSectionSkeleton = ({ title, lead }: { title: string; lead: Lead }) => (
  <div className="rd-group">
    <RdGroupHeader label={title} actions={<SkeletonText width={40} />} />
    <MonthRailRowsSkeleton saved={0} lead={lead} />
  </div>
);

/** The last row stands for the "add" row, which is there while places are free. */
export function MonthRailRowsSkeleton({ saved, lead = "check" }: { saved: number; lead?: Lead }) {
  const rows = Math.min(saved, MONTHLY_PLAN_SLOT_LIMIT);
  return (
    <RdListSkeleton rows={rows} lead={lead}>
      {rows < MONTHLY_PLAN_SLOT_LIMIT && <RdRowSkeleton index={rows + 2} lead="icon" />}
    </RdListSkeleton>
  );
}
