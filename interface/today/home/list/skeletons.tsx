import { useTranslation } from "../../../base/i18n";
import { formatTodayHeading } from "../../../kit/dates/format";
import { RdListSkeleton, SkeletonLine } from "../../../kit/rows/row-skeletons";
import { SkeletonBlock, SkeletonRegion } from "../../../kit/states/skeleton";
import type { TodayLoopPhase } from "../day/phase";
import { TodayAddRow, TodayFrame, TodayGroup } from "./frames";
import type { HiddenSections } from "./sections";

export function TodayPageSkeleton({ phase, hidden }: { phase: TodayLoopPhase; hidden: HiddenSections }) {
  const { t } = useTranslation();
  return (
    <TodayFrame>
      <SkeletonRegion label={t("Loading today")}>
        <div className="today">
          <div className="today__main">
            <div className="today__head">
              <p className="today__date">{formatTodayHeading(new Date())}</p>
              <TodaySummarySkeleton />
            </div>
            {phase !== "now" && !hidden.has("ritual") && <TodayRitualSkeleton />}
            {!hidden.has("tasks") && <TodayTasksGroupSkeleton />}
            {!hidden.has("habits") && <TodayCheckGroupSkeleton label={t("Habits")} />}
            {!hidden.has("routines") && <TodayCheckGroupSkeleton label={t("Routines")} />}
          </div>
        </div>
      </SkeletonRegion>
    </TodayFrame>
  );
}

export const TodaySummarySkeleton = () => <SkeletonLine width={220} className="today__sum today__wait" />;

const TodayRitualSkeleton = () => (
  <div className="ritual ritual--quiet">
    <SkeletonBlock width={18} height={18} radius={4} />
    <p>
      <SkeletonLine width={96} className="today__wait" />
      <SkeletonLine width="60%" className="today__wait" />
    </p>
  </div>
);

export function TodayTasksGroupSkeleton() {
  const { t } = useTranslation();
  return (
    <TodayGroup label={t("Today")}>
      <RdListSkeleton rows={3} lead="square" meta />
      <TodayAddRow />
    </TodayGroup>
  );
}

export const TodayCheckGroupSkeleton = ({ label }: { label: string }) => (
  <TodayGroup label={label}>
    <RdListSkeleton rows={2} lead="square" />
  </TodayGroup>
);
