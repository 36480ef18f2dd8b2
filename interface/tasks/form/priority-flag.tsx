import type { TaskPriority } from "@shared/productivity/tasks";
import { RdIcon } from "../../kit/rd-icon";
import { resolveListPriorityFlag } from "../model/row-rules";
import "../views/row/row.css";

/** Uses the colours of the rows, where only the two highest priorities have a flag. */
export function PriorityFlag({ priority }: { priority: TaskPriority }) {
  const flag = resolveListPriorityFlag(priority);
  return <RdIcon name="flag" size="sm" className={flag ? `rd-flag rd-flag--${flag}` : "rd-flag muted"} />;
}
