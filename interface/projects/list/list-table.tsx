import { groupBy } from "@shared/common/group-by";
import { projectHref } from "@shared/links/routes";
import { PROJECT_STATUS_LABELS, type Project } from "@shared/productivity/projects";
import type { Task } from "@shared/productivity/tasks";
import { type ReactNode, useMemo } from "react";
import { useNavigate } from "react-router";
import { useAuth } from "../../auth/auth-context";
import { t } from "../../base/i18n";
import { drawnProjectColor } from "../../core/projects/colors";
import { ProjectHealthLabel } from "../../core/projects/health";
import { isReadOnlyScope } from "../../core/teams/productivity-scope";
import { classNames } from "../../kit/class-names";
import { parseDayKey } from "../../kit/dates/days";
import { useTodayKey } from "../../kit/dates/use-today-key";
import { FormAlert } from "../../kit/fields/form-alert";
import { LibraryGridRow, LibraryRowPrimaryCell } from "../../kit/library/library-row";
import { RowMenu } from "../../kit/menus/row-menu";
import { SortableGripList } from "../../kit/reorder/sortable-grip-list";
import { VIRTUALIZE_THRESHOLD } from "../../kit/rows/use-row-window";
import { ProgressBar } from "../../kit/states/progress-bar";
import { useWrite } from "../../kit/use-write";
import { useUnfilteredTasks } from "../../tasks/store/use-unfiltered-tasks";
import { buildProjectMenuItems, type ProjectActionHost, projectMenuAudience } from "../actions";
import { monthDayLabel, ownerFirstName, projectAccessLabel, statsForProject } from "../model";
import { useProjects } from "../provider";
import { canEditProject, rightsIn } from "../rights";
import { ProjectListHead, projectTableColumns, shouldShowProjectHealth } from "../table";
import { reorderProjects } from "../writes";
import "./list-table.css";

const NO_TASKS: readonly Task[] = [];
const ROWS_IN_SIGHT = 14;
const idOf = ({ id }: Project) => id;
const titleOf = ({ title }: Project) => title;

export function ProjectsListTable({ rows, host }: { rows: readonly Project[]; host: ProjectActionHost }) {
  const { scope, listStatus } = useProjects();
  const { run } = useWrite();
  const { tasks, isLoading, loadError } = useUnfilteredTasks();
  const tasksByProject = useMemo(() => groupBy(tasks, ({ projectId }) => projectId), [tasks]);
  const today = useTodayKey();
  const showHealth = shouldShowProjectHealth(rows, listStatus);

  const reorder = (from: number, to: number) =>
    run(() => reorderProjects({ scope, status: listStatus }, rows[from]?.id ?? "", rows[to]?.id ?? ""));

  return (
    <div className="project-table">
      <FormAlert variant="error" message={loadError && `${t("Couldn't load tasks")}: ${loadError}`} />
      <ProjectListHead team={scope.kind === "team"} showHealth={showHealth} />
      <SortableGripList
        items={rows}
        getId={idOf}
        getTitle={titleOf}
        windowed={rows.length > VIRTUALIZE_THRESHOLD}
        initialRows={ROWS_IN_SIGHT}
        canDrag={() => !isReadOnlyScope(scope)}
        onReorder={reorder}
        renderItem={(project, _, handle) => (
          <ProjectListRow
            project={project}
            tasks={isLoading || loadError ? null : (tasksByProject.get(project.id) ?? NO_TASKS)}
            {...{ today, showHealth, handle, host }}
          />
        )}
      />
    </div>
  );
}

interface ProjectListRowProps {
  project: Project;
  /** Null until they are loaded. "0 of 0" would look like an empty project. */
  tasks: readonly Task[] | null;
  today: string;
  showHealth: boolean;
  handle: ReactNode;
  host: ProjectActionHost;
}

function ProjectListRow({ project, tasks, today, showHealth, handle, host }: ProjectListRowProps) {
  const navigate = useNavigate();
  const { scope, listStatus } = useProjects();
  const team = scope.kind === "team" ? scope : null;
  const canEdit = canEditProject(rightsIn(scope, project, useAuth().user?.id));
  const items = buildProjectMenuItems(project, projectMenuAudience(project.status, canEdit), host);
  const stats = tasks && statsForProject(tasks, parseDayKey(today));
  return (
    <LibraryGridRow
      className="project-row"
      columns={projectTableColumns(team !== null, showHealth)}
      menuItems={items}
      onOpen={() => void navigate(projectHref(project))}
    >
      <LibraryRowPrimaryCell
        title={project.title}
        sub={team ? (stats?.sentence ?? "–") : project.description?.trim()}
        color={drawnProjectColor(project.color)}
        dragHandle={handle}
      />
      {team && (
        <>
          <span className="clip">{ownerFirstName(team.members, project.userId)}</span>
          <span className="clip">{projectAccessLabel(project)}</span>
        </>
      )}
      {showHealth && (
        <span className="clip">
          {listStatus === "active" ? (
            <ProjectHealthLabel health={project.health} />
          ) : (
            `${PROJECT_STATUS_LABELS[listStatus]} ${monthDayLabel(project.updatedAt)}`
          )}
        </span>
      )}
      {!team && (
        <>
          <span className="clip muted num">{stats?.tasksLabel ?? "–"}</span>
          <span
            className={classNames(
              "clip",
              stats?.daysToNextDue === -1 && "project-row__overdue",
              stats?.daysToNextDue === 0 && "project-row__today",
            )}
          >
            {stats?.nextDue}
          </span>
        </>
      )}
      <div className="project-row__progress">
        {stats && (
          <>
            <ProgressBar label={t("Progress")} percent={stats.progress} />
            <span className="num">{stats.progress}%</span>
          </>
        )}
      </div>
      <RowMenu items={items} />
    </LibraryGridRow>
  );
}
