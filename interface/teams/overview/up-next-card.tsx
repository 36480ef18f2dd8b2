import { teamDetailHref, teamTaskHref } from "@shared/links/routes";
import type { Task } from "@shared/productivity/tasks";
import { useMemo } from "react";
import { useNavigate } from "react-router";
import { useTranslation } from "../../base/i18n";
import { DASHBOARD_WIDGET_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { TeamOverviewWidget } from "../../core/teams/layout/frames";
import { teamWorkHref } from "../../core/teams/links";
import { resolveTeamMemberPrimaryLabel } from "../../core/teams/members/display";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { useTeamPage } from "../../core/teams/page-context";
import { Button } from "../../kit/button";
import { parseDayKey } from "../../kit/dates/days";
import { useTimeZone } from "../../kit/dates/use-time-zone";
import { useTodayKey } from "../../kit/dates/use-today-key";
import { CREATE_PARAM } from "../../kit/library/address-requests";
import { AsyncContent } from "../../kit/states/async-content";
import { IllustratedEmpty } from "../../kit/states/empty-state";
import { ErrorState } from "../../kit/states/error-state";
import { canCreateTeamTasks } from "../../tasks/model/permissions";
import { TeamOverviewWidgetBodySkeleton } from "../layout/tab-skeletons";
import { formatUpNextDueLabel, selectUpNextTasks } from "./summary";
import "../../tasks/views/row/row.css";

interface UpNextProps {
  tasks: readonly Task[];
  isLoading: boolean;
  failure: { message: string; onRetry: () => unknown } | null;
}

export function TeamOverviewUpNext({ tasks, isLoading, failure }: UpNextProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { team } = useTeamPage();
  const upNext = useMemo(() => selectUpNextTasks(tasks), [tasks]);
  const rows = upNext.length > 0 ? upNext.map((task) => <UpNextRow key={task.id} task={task} />) : <NoOpenTasks />;
  return (
    <TeamOverviewWidget
      title={t("Up next")}
      actionLabel={t("View all work")}
      onAction={() => void navigate(teamWorkHref(team.id, "tasks"))}
    >
      <AsyncContent
        {...DASHBOARD_WIDGET_LOADING_OPTIONS}
        loading={isLoading}
        label={t("Loading up next")}
        fallback={<TeamOverviewWidgetBodySkeleton variant="up-next" />}
      >
        {failure ? <ErrorState compact {...failure} /> : rows}
      </AsyncContent>
    </TeamOverviewWidget>
  );
}

function UpNextRow({ task }: { task: Task }) {
  const navigate = useNavigate();
  const { team, members } = useTeamPage();
  // The same day can begin in another time zone, in which the task may be due on another day.
  useTimeZone();
  const due = formatUpNextDueLabel(task.dueDate, parseDayKey(useTodayKey()));
  const assignee = members.find(({ userId }) => userId === task.assigneeId);
  return (
    <button
      type="button"
      className="rd-row up-next"
      data-opens
      onClick={() => void navigate(teamTaskHref(team.id, task.id))}
    >
      <span className="tm-row__check tm-row__check--box" aria-hidden="true" />
      <span className="clip">{task.title}</span>
      <span className={`tm-row__due tm-row__due--${due.tone}`}>{due.text}</span>
      <span className="up-next__who">
        {assignee && (
          <MemberAvatar
            seed={assignee.userId}
            name={resolveTeamMemberPrimaryLabel(assignee)}
            avatarUrl={assignee.user?.avatarUrl}
          />
        )}
      </span>
    </button>
  );
}

function NoOpenTasks() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { team, callerRole } = useTeamPage();
  const canCreate = canCreateTeamTasks(callerRole);
  const createHref = teamDetailHref(team.id, { tab: "work", section: "tasks", [CREATE_PARAM]: "1" });
  return (
    <IllustratedEmpty
      compact
      icon="tasks"
      title={t("No open tasks")}
      hint={canCreate ? t("You’re all caught up! Create a task to get started.") : t("You’re all caught up.")}
      action={
        canCreate && (
          <Button variant="primary" onClick={() => void navigate(createHref)}>
            {t("Create task")}
          </Button>
        )
      }
    />
  );
}
