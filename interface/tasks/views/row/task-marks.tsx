import { english } from "@shared/i18n/msg";
import type { MeetingLinkSummary } from "@shared/integrations/meetings";
import type { TaskPriority } from "@shared/productivity/tasks";
import { RdIcon, type RdIconName } from "../../../kit/rd-icon";
import { TASK_PRIORITIES } from "../../model/constants";
import { resolveListPriorityFlag } from "../../model/row-rules";
import "./row.css";

export function TeamTaskPriorityFlag({ priority }: { priority: TaskPriority }) {
  const flag = resolveListPriorityFlag(priority);
  const label = `${TASK_PRIORITIES[priority].label} priority`;
  return flag && <Mark icon="flag" label={label} className={`rd-flag rd-flag--${flag}`} />;
}

export function MeetingIndicator({ summary }: { summary: MeetingLinkSummary }) {
  return <Mark icon="video" label={english(`Meeting: ${summary.label}`)} />;
}

function Mark({ icon, label, className }: { icon: RdIconName; label: string; className?: string }) {
  return (
    <span className="tm-sign" role="img" title={label}>
      <RdIcon name={icon} size="sm" className={className} />
    </span>
  );
}
