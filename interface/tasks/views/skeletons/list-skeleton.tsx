import { RdIcon } from "../../../kit/rd-icon";
import { skeletonTitleWidth } from "../../../kit/rows/row-skeletons";
import { SkeletonBlock, SkeletonText } from "../../../kit/states/skeleton";
import { numberRows } from "./number-rows";
import "../row/row.css";

const GROUP_ROWS = [3, 2, 4];
const UNGROUPED_ROWS = [7];
const GROUP_LABEL_WIDTHS = [44, 64, 40];
const DUE_WIDTHS = [52, 36, 44, 0];

export const TasksListSkeleton = ({ showGroupHeaders }: { showGroupHeaders: boolean }) => (
  <div className="tasks-skeleton" aria-hidden="true">
    {numberRows(showGroupHeaders ? GROUP_ROWS : UNGROUPED_ROWS).map((rows, group) => (
      <div key={rows[0]} className="rd-group">
        {showGroupHeaders && (
          <div className="rd-group__head">
            <RdIcon name="down" size="sm" />
            <SkeletonText width={GROUP_LABEL_WIDTHS[group]} />
          </div>
        )}
        {rows.map((index) => (
          <TaskRowSkeleton key={index} index={index} />
        ))}
      </div>
    ))}
  </div>
);

export function TaskRowSkeleton({ index }: { index: number }) {
  const dueWidth = DUE_WIDTHS[index % DUE_WIDTHS.length];
  return (
    <div className="tm-row">
      <SkeletonBlock width={16} height={16} />
      <span className="tm-row__head">
        <SkeletonText width={skeletonTitleWidth(index)} />
      </span>
      {dueWidth !== 0 && <SkeletonBlock width={dueWidth} height={12} />}
      <span className="tm-row__more" />
    </div>
  );
}
