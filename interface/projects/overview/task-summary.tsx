import { english } from "@shared/i18n/msg";
import type { Task } from "@shared/productivity/tasks";
import { useTranslation } from "../../base/i18n";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { Button } from "../../kit/button";
import { RdIcon } from "../../kit/rd-icon";
import { EmptyState } from "../../kit/states/empty-state";
import { ErrorState } from "../../kit/states/error-state";
import { MetricCard, MetricStripSkeleton } from "../../kit/states/metric-card";
import { ProgressBar } from "../../kit/states/progress-bar";
import { TaskSection } from "../../tasks/form/section";
import { formatDueDisplay } from "../../tasks/model/due-label";
import {
  buildTaskRowCircleCheckClassName,
  buildTaskRowDueClassName,
  resolveListPriorityFlag,
} from "../../tasks/model/row-rules";
import { useTasks } from "../../tasks/store/context";
import { TaskBlockedChip } from "../../tasks/views/row/pieces";
import { useProjectScreen } from "../detail/context";
import { ProjectOverviewTasksSkeleton } from "../detail-skeleton";
import { memberName, type ProjectSummary, projectTookDays } from "../model";
import "../../tasks/views/row/row.css";

export function ProjectTaskSummary({ derived }: { derived: ProjectSummary }) {
  const { t } = useTranslation();
  const { caps } = useProjectScreen();
  const { isInitialLoading, isRefreshing, error, refresh, scopeMeta, startCreate } = useTasks();
  const { doneCount, totalCount, progress } = derived;
  if (totalCount > 0 && !isInitialLoading) {
    return (
      <div className="project__tasks">
        <OverviewMetrics derived={derived} />
        <div className="project__progress">
          <ProgressBar label={t("Progress")} percent={progress} />
          {english(`${doneCount} of ${totalCount} tasks · ${progress}%`)}
        </div>
        <ProjectOverviewNextUp derived={derived} />
      </div>
    );
  }
  return (
    <div className="project__tasks project__tasks--none">
      {isInitialLoading ? (
        <ProjectOverviewTasksSkeleton />
      ) : error ? (
        <ErrorState compact title={t("Couldn't load tasks")} message={error} onRetry={refresh} />
      ) : isRefreshing ? (
        <MetricStripSkeleton />
      ) : (
        <EmptyState
          icon="tasks"
          title={t("No tasks in this project")}
          hint={t("Add a task, or move existing tasks here from their detail pane.")}
          action={
            !caps.readOnly &&
            scopeMeta.canCreate && (
              <Button variant="primary" onClick={() => startCreate()}>
                {t("Add task")}
              </Button>
            )
          }
        />
      )}
    </div>
  );
}

function OverviewMetrics({ derived }: { derived: ProjectSummary }) {
  const { t } = useTranslation();
  const { project, caps, reports } = useProjectScreen();
  const { tasks } = useTasks();
  const done = <MetricCard label={t("Done", { context: "tasks" })} value={derived.doneCount} />;
  if (project.status === "completed") {
    const days = projectTookDays(tasks, project.updatedAt);
    return (
      <div className="metric-strip">
        {done}
        <MetricCard label={t("Took")} value={days === 1 ? t("1 day") : t("{{count}} days", { count: days })} />
        {caps.hasUpdates && <MetricCard label={t("Updates")} value={reports.published.length} />}
      </div>
    );
  }
  const { openCount, overdueCount, lastDueLabel, daysLeftLabel, daysLeftTone } = derived;
  return (
    <div className="metric-strip">
      <MetricCard label={t("Open", { context: "tasks" })} value={openCount} />
      {done}
      <MetricCard label={t("Overdue")} value={overdueCount} tone={overdueCount > 0 ? "danger" : "neutral"} />
      {lastDueLabel && (
        <MetricCard label={t("Last due")} value={lastDueLabel} delta={daysLeftLabel} tone={daysLeftTone} />
      )}
    </div>
  );
}

function ProjectOverviewNextUp({ derived: { nextUp, totalCount } }: { derived: ProjectSummary }) {
  const { t } = useTranslation();
  const { caps, setView } = useProjectScreen();
  const { scopeMeta, startCreate } = useTasks();
  return (
    <TaskSection
      title={t("Next up")}
      action={
        <button type="button" className="app-link" onClick={() => setView("tasks")}>
          {t("All {{taskCount}} tasks", { taskCount: totalCount })}
        </button>
      }
    >
      <div className="next-up">
        {nextUp.map((task) => (
          <NextUpRow key={task.id} task={task} />
        ))}
        {nextUp.length === 0 && <p className="next-up__none muted">{t("Everything's done.")}</p>}
        {!caps.readOnly && scopeMeta.canCreate && (
          <button type="button" className="rd-add" onClick={() => startCreate()}>
            <RdIcon name="plus" size="sm" />
            {t("Add task")}
          </button>
        )}
      </div>
    </TaskSection>
  );
}

function NextUpRow({ task }: { task: Task }) {
  const { t } = useTranslation();
  const { caps, members, deps, setView, tellFailure } = useProjectScreen();
  const { toggleTaskStatus, scopeMeta } = useTasks();
  const due = formatDueDisplay(task.dueDate, new Date(), { includeTime: false });
  const assignee = task.assigneeId && memberName(members, task.assigneeId);
  return (
    <div className="rd-row">
      <button
        type="button"
        className={buildTaskRowCircleCheckClassName(false, resolveListPriorityFlag(task.priority))}
        aria-label={t("Complete {{title}}", { title: task.title })}
        disabled={caps.readOnly || !scopeMeta.canEditTask(task)}
        onClick={() => void toggleTaskStatus(task).catch(tellFailure)}
      />
      <button type="button" className="rd-row__title" data-opens onClick={() => setView("tasks", task.id)}>
        <span>{task.title}</span>
      </button>
      <span className="next-up__meta">
        {deps.blocked.has(task.id) && <TaskBlockedChip />}
        <span className={buildTaskRowDueClassName(due.tone)}>{due.text}</span>
        {caps.isTeam && (
          <span className="next-up__who" title={assignee || undefined}>
            {task.assigneeId && assignee && <MemberAvatar seed={task.assigneeId} name={assignee} />}
            <span className="sr">{assignee}</span>
          </span>
        )}
      </span>
    </div>
  );
}
