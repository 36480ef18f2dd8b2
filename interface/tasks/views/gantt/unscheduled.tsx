import type { Task } from "@shared/productivity/tasks";
import { useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { RdIcon } from "../../../kit/rd-icon";
import { RdGroupHeader, RdRow } from "../../../kit/rows/rd-row";
import { WindowedList } from "../../../kit/rows/windowed-list";

const idOfTask = (task: Task) => task.id;

export function TasksGanttUnscheduled({ tasks, onOpen }: { tasks: readonly Task[]; onOpen: (id: string) => void }) {
  const { t } = useTranslation();
  const [open, setOpen] = useState(false);
  if (tasks.length === 0) {
    return null;
  }
  return (
    <div className="gantt__tray">
      <RdGroupHeader
        count={tasks.length}
        label={
          <button type="button" className="gantt__tray-toggle" aria-expanded={open} onClick={() => setOpen(!open)}>
            <RdIcon name={open ? "down" : "right"} size="sm" />
            {t("Unscheduled")}
          </button>
        }
      />
      {open && (
        <div className="gantt__tray-rows">
          <WindowedList
            label={t("Tasks without dates")}
            items={tasks}
            getId={idOfTask}
            renderItem={(task) => (
              <RdRow title={task.title} done={task.status === "done"} opens={task.id} onOpen={() => onOpen(task.id)} />
            )}
          />
        </div>
      )}
    </div>
  );
}
