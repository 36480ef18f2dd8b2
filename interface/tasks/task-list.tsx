import { TASK_STATUS_LABELS } from "@shared/productivity/task-labels";
import type { Task } from "@shared/productivity/tasks";
import { useTranslation } from "../app/i18n";
import { classNames, RdIcon } from "../kit";
import { isSameDay } from "../kit/dates/days";
import { formatMonthDay } from "../kit/dates/format";
import "../kit/chip.css";
import "./task-list.css";

const FLAGGED_PRIORITIES = { urgent: "rd-flag--p1", high: "rd-flag--p2", medium: null, low: null };

export function TaskList({ tasks }: { tasks: readonly Task[] }) {
  return (
    <ul className="task-list">
      {tasks.map((task) => (
        <TaskRow key={task.id} task={task} />
      ))}
    </ul>
  );
}

function TaskRow({ task }: { task: Task }) {
  const { t } = useTranslation();
  const done = task.status === "done";
  const flag = FLAGGED_PRIORITIES[task.priority];
  return (
    <li className={classNames("tm-row", "tm-row--list", done && "tm-row--done")}>
      <span
        className={classNames("tm-row__check", "tm-row__check--box", done && "tm-row__check--box-done")}
        role="img"
        aria-label={t(TASK_STATUS_LABELS[task.status])}
      />
      <span className="tm-row__head">
        <span className="tm-row__title clip">{task.title}</span>
        {flag && <RdIcon name="flag" size="sm" className={classNames("rd-flag", flag)} />}
      </span>
      <span className="tm-row__meta">
        <span className="tm-row__cat">
          {task.category && (
            <>
              <i className="ui-dot" style={{ "--dot": task.category.color }} />
              {task.category.name}
            </>
          )}
        </span>
        <DueDate task={task} />
      </span>
    </li>
  );
}

function DueDate({ task }: { task: Task }) {
  const { t } = useTranslation();
  if (!task.dueDate) {
    return <span className="tm-row__due" />;
  }
  const due = new Date(task.dueDate);
  const today = new Date();
  const isToday = isSameDay(due, today);
  const tone = isToday ? "tm-row__due--today" : due < today && task.status !== "done" && "tm-row__due--overdue";
  return (
    <time className={classNames("tm-row__due", tone)} dateTime={task.dueDate}>
      {isToday ? t("Today") : formatMonthDay(due)}
    </time>
  );
}
