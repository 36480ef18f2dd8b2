import type { ReportBar } from "@shared/company/report-document";
import type { Task } from "@shared/productivity/tasks";
import { t } from "../../../base/i18n";
import { daysBetween } from "../../../kit/dates/days";
import { isTaskOverdue } from "../../../tasks/model/due-dates";
import { onTimePercent } from "../../../today/home/day/selection";
import { buildReportBuckets, isInReportRange, reportBucketUnit } from "../range";
import {
  countMetric,
  isCompletedInRange,
  numberColumn,
  optionalMetric,
  type ReportBuilder,
  reportDateCell,
} from "./parts";

export const buildTaskThroughputReport: ReportBuilder = ({ tasks }, { now, range, teamName, memberName }) => {
  const completed = tasks
    .filter((task) => isCompletedInRange(task, range))
    .map((task) => ({ task, at: Date.parse(task.completedAt ?? "") }))
    .sort((one, other) => other.at - one.at);
  const overdue = tasks
    .filter((task) => isTaskOverdue(task, now))
    .map((task) => ({ task, late: daysBetween(new Date(task.dueDate ?? now), now) }))
    .sort((one, other) => other.late - one.late);
  const onTime = onTimePercent(completed.map(({ task }) => task));
  const bars = buildReportBuckets(range, now).map(({ start, end, label }): ReportBar => {
    const [from, to] = [start.getTime(), end.getTime()];
    return { label, value: completed.filter(({ at }) => from <= at && at < to).length, tone: "neutral" };
  });

  const taskColumns = [
    { key: "title", label: t("Task") },
    { key: "team", label: t("Team") },
    { key: "assignee", label: t("Assignee") },
  ];
  const rowOf = ({ id, title, teamId, assigneeId }: Task, cells: Record<string, string | number>) => ({
    id,
    cells: { title, team: teamName(teamId), assignee: memberName(assigneeId), ...cells },
  });
  return {
    metrics: [
      countMetric("Completed", completed.length),
      countMetric("Created", tasks.filter(({ createdAt }) => isInReportRange(createdAt, range)).length),
      countMetric("Open now", tasks.filter(({ status }) => status !== "done").length),
      countMetric("Overdue now", overdue.length, "danger"),
      ...optionalMetric(t("Done on time"), onTime !== null && `${onTime}%`),
    ],
    charts: [{ title: `Completed per ${reportBucketUnit(range)}`, kind: "trend", bars }],
    tables: [
      {
        title: "Overdue now",
        columns: [...taskColumns, { key: "due", label: t("Due") }, numberColumn("late", t("Days late"))],
        rows: overdue.map(({ task, late }) => rowOf(task, { due: reportDateCell(task.dueDate), late })),
      },
      {
        title: "Completed in range",
        columns: [...taskColumns, { key: "completed", label: t("Completed", { context: "tasks" }) }],
        rows: completed.map(({ task }) => rowOf(task, { completed: reportDateCell(task.completedAt) })),
      },
    ],
  };
};
