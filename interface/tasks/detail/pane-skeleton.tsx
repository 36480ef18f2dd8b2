import { useTranslation } from "../../base/i18n";
import { SkeletonBlock, SkeletonCircle, SkeletonText } from "../../kit/states/skeleton";
import { TaskDetailPropRow } from "../form/prop-row";
import "../../kit/panes/detail-pane.css";
import "./panel.css";

const LABELS = ["Status", "Priority", "Assignee", "Category", "Tags", "Due", "Reminder", "Estimate"];
const VALUE_WIDTHS = [72, 64, 88, 56, 96, 80, 48, 72];

export function TaskDetailPaneSkeleton({ showAssignee = false }: { showAssignee?: boolean }) {
  const { t } = useTranslation();
  return (
    <aside className="detail-pane task-detail-skeleton" aria-label={t("Loading task")} aria-busy="true">
      <div className="detail-pane__bar">
        <span className="detail-pane__caption">
          <SkeletonText width={96} />
        </span>
        <SkeletonBlock width="var(--control-sm)" height="var(--control-sm)" />
        <SkeletonBlock width="var(--control-sm)" height="var(--control-sm)" />
      </div>
      <div className="detail-pane__body" aria-hidden="true">
        <div className="task-detail__title">
          <SkeletonCircle size={16} />
          <SkeletonText width="68%" />
        </div>
        <div className="task-detail__props">
          {LABELS.filter((label) => showAssignee || label !== "Assignee").map((label, index) => (
            <TaskDetailPropRow key={label} label={label}>
              <SkeletonText width={VALUE_WIDTHS[index]} />
            </TaskDetailPropRow>
          ))}
        </div>
        {["92%", "78%", "54%"].map((width) => (
          <SkeletonText key={width} width={width} />
        ))}
      </div>
    </aside>
  );
}
