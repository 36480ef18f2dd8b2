import type { Task } from "@shared/productivity/tasks";
import { useTranslation } from "../../base/i18n";
import { buildTaskRowCircleCheckClassName, resolveListPriorityFlag } from "../../tasks/model/row-rules";
import "../../tasks/views/row/row.css";

interface RitualTaskCheckProps {
  task: Task;
  busy?: boolean;
  onToggle: (task: Task) => unknown;
}

/** The round checkbox of a task during planning. */
export function RitualTaskCheck({ task, busy = false, onToggle }: RitualTaskCheckProps) {
  const { t } = useTranslation();
  const { title } = task;
  const done = task.status === "done";
  return (
    <button
      type="button"
      className={buildTaskRowCircleCheckClassName(done, resolveListPriorityFlag(task.priority))}
      aria-label={done ? t("Mark {{title}} as to do", { title }) : t("Mark {{title}} as done", { title })}
      disabled={busy}
      onClick={() => onToggle(task)}
    />
  );
}
