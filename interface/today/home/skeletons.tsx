import { useTranslation } from "../../base/i18n";
import { PageShell, RdGroupSkeleton, SkeletonLine, SkeletonRegion } from "../../kit";
import { formatTodayHeading } from "../../kit/dates/format";
import "./today.css";

/** The day's heading over its tasks, habits and routines, beside an empty rail. */
export function DashboardHomeSkeleton() {
  const { t } = useTranslation();
  return (
    <PageShell tier="workspace">
      <SkeletonRegion label={t("Loading today")} className="today">
        <div>
          <p className="today__date">{formatTodayHeading(new Date())}</p>
          <SkeletonLine width={220} className="today__sum" />
          <RdGroupSkeleton rows={3} lead="square" meta />
          <RdGroupSkeleton rows={2} lead="square" />
          <RdGroupSkeleton rows={2} lead="square" />
        </div>
      </SkeletonRegion>
    </PageShell>
  );
}
