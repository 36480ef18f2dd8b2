import { useTranslation } from "../base/i18n";
import {
  repeated,
  SkeletonBlock,
  SkeletonCircle,
  SkeletonRegion,
  SkeletonRow,
  SkeletonStack,
  SkeletonText,
} from "../kit/states/skeleton";
import "./layout.css";

export function TeamMessagesSkeleton({ bare = false }: { bare?: boolean }) {
  const { t } = useTranslation();
  const layout = (
    <div className="conversation">
      <div className="timeline">
        <MessageTimelineSkeleton />
      </div>
      <div className="typing" />
      <div className="composer conversation__column">
        <div className="composer__shell composer__row">
          <div className="composer__placeholder">
            <SkeletonText width="36%" />
          </div>
          {repeated(3, () => (
            <SkeletonBlock width="var(--control-md)" height="var(--control-md)" />
          ))}
        </div>
      </div>
    </div>
  );
  return bare ? (
    layout
  ) : (
    <SkeletonRegion label={t("Loading messages")} className="skeleton-region">
      {layout}
    </SkeletonRegion>
  );
}

const WIDE_ROWS = [0, 2];

export const MessageTimelineSkeleton = () => (
  <div className="conversation__column" aria-hidden="true">
    {repeated(5, (row) => (
      <div className="timeline__placeholder">
        <SkeletonCircle size={28} />
        <SkeletonStack>
          <SkeletonRow>
            <SkeletonBlock width={88} height={12} />
            <SkeletonBlock width={40} height={10} />
          </SkeletonRow>
          <SkeletonText width={WIDE_ROWS.includes(row) ? "72%" : "48%"} />
          {WIDE_ROWS.includes(row) && <SkeletonText width="54%" />}
        </SkeletonStack>
      </div>
    ))}
  </div>
);
