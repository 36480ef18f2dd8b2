import { useTranslation } from "../../base/i18n";
import { PageShell } from "../../kit/page/page-shell";
import { INBOX_LIST_PANE_RESIZE } from "../../kit/panes/pane-size";
import { readPaneSize } from "../../kit/panes/stored-pane-size";
import { skeletonTitleWidth } from "../../kit/rows/row-skeletons";
import {
  repeated,
  SkeletonBlock,
  SkeletonCircle,
  SkeletonRegion,
  SkeletonStack,
  SkeletonText,
} from "../../kit/states/skeleton";
import "../../kit/panes/queue.css";
import "./layout.css";

const drawGroup = (headingWidth: number, firstRow: number, rows: number) => (
  <>
    <div className="queue__group">
      <SkeletonText width={headingWidth} />
    </div>
    {repeated(rows, (offset) => (
      <NotificationRowSkeleton index={firstRow + offset} />
    ))}
  </>
);

const NotificationRowSkeleton = ({ index }: { index: number }) => (
  <div className="queue-row">
    <SkeletonCircle size={28} />
    <div className="queue-row__content">
      <SkeletonText width={skeletonTitleWidth(index)} />
      <SkeletonText width={28} />
      <SkeletonText width={`${62 + 10 * (index % 3)}%`} className="queue-row__line" />
    </div>
  </div>
);

export const NotificationListSkeleton = () => (
  <div className="inbox-skeleton" aria-hidden="true">
    {drawGroup(40, 0, 2)}
    {drawGroup(52, 2, 3)}
  </div>
);

export const InboxPreviewSkeleton = () => (
  <div className="queue__reader inbox-preview" aria-hidden="true">
    <div className="inbox-preview__head">
      <SkeletonText width={180} />
      <div className="inbox-preview__tools">
        <SkeletonBlock width={72} height={26} radius={6} />
        <SkeletonBlock width={88} height={26} radius={6} />
      </div>
    </div>
    <div className="inbox-preview__body">
      <SkeletonStack>
        <SkeletonText width="72%" />
        <SkeletonText width="54%" />
      </SkeletonStack>
    </div>
  </div>
);

export function InboxPageSkeleton() {
  const { t } = useTranslation();
  return (
    <PageShell tier="full" className="inbox-page">
      <SkeletonRegion label={t("Loading inbox")} className="inbox-page__loading">
        <div className="queue">
          <div className="inbox-list" style={{ width: readPaneSize(INBOX_LIST_PANE_RESIZE) }}>
            <div className="queue__list">
              <NotificationListSkeleton />
            </div>
          </div>
          <InboxPreviewSkeleton />
        </div>
      </SkeletonRegion>
    </PageShell>
  );
}
