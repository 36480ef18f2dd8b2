import type { Task } from "@shared/productivity/tasks";
import { t } from "../../../base/i18n";
import { formatRelativeTime } from "../../../kit/dates/format";
import { daysUntilDue } from "../../model/due-dates";
import { resolveTaskChannelLabel, TaskChannel, type TaskChannelProps } from "./channel";
import { TaskAssigneeAvatar } from "./pieces";
import { TaskRow, type TaskRowProps } from "./task-row";

export function formatTeamBoardActionLabel({ status, completedAt }: Task, now = new Date()): string {
  if (status !== "done") {
    return status === "todo" ? t("Start →") : t("Done ✓");
  }
  if (!completedAt) {
    return t("Done");
  }
  const days = daysUntilDue(completedAt, now);
  if (days === 0 || days === -1) {
    return days === 0 ? t("Done today") : t("Done yesterday");
  }
  return t("Done {{when}}", { when: formatRelativeTime(completedAt) });
}

/** Also shows the channel and the assignee. Completed tasks show when they were completed. */
export function TeamTaskListRow({ task, channels, model, ...row }: TaskRowProps & TaskChannelProps) {
  const hasMeta = resolveTaskChannelLabel(task, channels) !== null || model.hasAssignee;
  return (
    <TaskRow
      {...row}
      model={
        model.done
          ? { ...model, dueDisplay: formatTeamBoardActionLabel(task), dueTone: "default", dueTitle: "" }
          : model
      }
      dragHandle={null}
      showsDoneAsDue
      checkShape="circle"
      meta={
        hasMeta && (
          <>
            <TaskChannel task={task} channels={channels} />
            <TaskAssigneeAvatar assigneeId={task.assigneeId} model={model} />
          </>
        )
      }
    />
  );
}
