import type { TaskPriority } from "@shared/productivity/tasks";
import { RdIcon } from "../../kit";
import { resolveListPriorityFlag } from "../model/row-rules";
import "../views/row/row.css";

/** Coloured as in the rows, which flag only the two highest. */
export function PriorityFlag({ priority }: { priority: TaskPriority }) {
  const flag = resolveListPriorityFlag(priority);
  return <RdIcon name="flag" size="sm" className={flag ? `rd-flag rd-flag--${flag}` : "rd-flag muted"} />;
}
