import type { Ref } from "react";
import { useTranslation } from "../../../base/i18n";
import { ButtonLink } from "../../../kit/button-link";
import { classNames } from "../../../kit/class-names";
import { formatTodayHeading } from "../../../kit/dates/format";
import { RdIcon } from "../../../kit/rd-icon";
import { SkeletonLine } from "../../../kit/rows/row-skeletons";
import { useHabits } from "../../../personal/habits/provider";
import { doneOf, useHabitItems } from "../day/check-items";
import { todaySummaryLine } from "../day/labels";
import { DayLoadError } from "../day/load-error";
import type { TodayLoopPhase } from "../day/phase";
import { useDay } from "../day/providers";
import { type TodayRitual, useTodayRitual } from "../day/ritual";
import { TodayFrame } from "./frames";
import { TodayGroups } from "./groups";
import { TodayRail } from "./rail";
import type { HiddenSections } from "./sections";
import { TodaySummarySkeleton } from "./skeletons";

interface TodayListViewProps {
  phase: TodayLoopPhase;
  hidden: HiddenSections;
  scrollRef: Ref<HTMLDivElement>;
}

export function TodayListView({ phase, hidden, scrollRef }: TodayListViewProps) {
  const { now, todayKey, overdue, openToday, isWhole } = useDay();
  const { isLoading: habitsLoading } = useHabits();
  const habitItems = useHabitItems(todayKey);
  const habits = doneOf(habitItems);
  const summary = todaySummaryLine(overdue.length + openToday.length, habits.total - habits.done);
  const ritual = useTodayRitual(phase);
  return (
    <TodayFrame scrollRef={scrollRef}>
      <DayLoadError />
      <div className="today">
        <div className="today__main">
          <div className="today__head">
            <h2 className="today__date">{formatTodayHeading(now)}</h2>
            {!isWhole || habitsLoading ? <TodaySummarySkeleton /> : summary && <p className="today__sum">{summary}</p>}
          </div>
          {ritual && !hidden.has("ritual") && <TodayRitualCard ritual={ritual} isCounted={isWhole} />}
          <TodayGroups hidden={hidden} habitItems={habitItems} />
        </div>
        <TodayRail hidden={hidden} />
      </div>
    </TodayFrame>
  );
}

function TodayRitualCard({ ritual, isCounted }: { ritual: TodayRitual; isCounted: boolean }) {
  const { t } = useTranslation();
  const { done, icon, title, body, action, href } = ritual;
  const text = done ? t("Done for today.") : isCounted && body;
  return (
    <div className={classNames("ritual", done && "ritual--quiet")}>
      <RdIcon name={done ? "check" : icon} />
      <p>
        <b>{title}</b>
        {text || <SkeletonLine width="60%" className="today__wait" />}
      </p>
      <ButtonLink variant={done ? "secondary" : "primary"} to={href}>
        {done ? t("Reopen") : action}
      </ButtonLink>
    </div>
  );
}
