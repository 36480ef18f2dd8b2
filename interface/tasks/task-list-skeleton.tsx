import { useTranslation } from "../app/i18n";
import { SkeletonBlock, SkeletonRegion, SkeletonText, skeletonTitleWidth } from "../kit";
import "./task-list.css";

const ROWS = [0, 1, 2, 3, 4];

export function TaskListSkeleton() {
  const { t } = useTranslation();
  return (
    <SkeletonRegion label={t("Loading tasks…")} className="task-list">
      {ROWS.map((row) => (
        <div key={row} className="tm-row">
          <SkeletonBlock width={16} height={16} />
          <SkeletonText width={skeletonTitleWidth(row)} />
        </div>
      ))}
    </SkeletonRegion>
  );
}
