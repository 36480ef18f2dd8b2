import { t } from "../../../base/i18n";
import { SkeletonLine, skeletonTitleWidth } from "../../../kit/rows/row-skeletons";
import { repeated, SkeletonBlock, SkeletonRegion } from "../../../kit/states/skeleton";
import "../../../kit/rows/table-rows.css";
import "./file-row.css";

const ROWS = 5;

export const TeamFilesSkeleton = () => (
  <SkeletonRegion label={t("Loading team files")}>
    {repeated(ROWS, (index) => (
      <div key={index} className="team-file table-row">
        <SkeletonBlock width={16} height={16} radius={4} />
        <SkeletonLine width={skeletonTitleWidth(index)} />
        <span className="team-file__facts">
          <SkeletonBlock width={56} height={20} radius={6} />
          <SkeletonLine width="100%" />
          <SkeletonLine width="100%" />
          <SkeletonLine width="80%" />
        </span>
        <SkeletonBlock width={26} height={12} radius={4} />
      </div>
    ))}
  </SkeletonRegion>
);
