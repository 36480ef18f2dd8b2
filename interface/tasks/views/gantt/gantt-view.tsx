import { msg } from "@shared/i18n/msg";
import { useCallback, useMemo, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { resolveProjectLabel, useProjectsByIds } from "../../../core/projects/picker-projects";
import { Button } from "../../../kit/button";
import { SegmentedControl } from "../../../kit/fields/segmented-control";
import { TaskContextMenuOverlays, useTaskContextMenu } from "../../actions/task-menu";
import { computeCriticalPath } from "../../model/critical-path";
import { useTasks } from "../../store/context";
import { isTeamScope } from "../../store/scope";
import { ChartEmptyState } from "../empty-states";
import { useVisibleTasks } from "../use-visible-tasks";
import { TasksGanttGrid } from "./grid";
import {
  formatCriticalPathAnnouncement,
  GANTT_ZOOMS,
  type GanttZoom,
  splitScheduledTasks,
  ZOOM_LEVELS,
} from "./layout";
import { TasksGanttUnscheduled } from "./unscheduled";
import "./gantt.css";

const ZOOM_OPTIONS = ZOOM_LEVELS.map((value) => ({ value, label: GANTT_ZOOMS[value].label }));

/** Tasks can't be edited here. Dates are changed in the timeline or the task panel. */
export function TasksGanttView() {
  const { t } = useTranslation();
  const { openTask, selectedId, scopeMeta } = useTasks();
  const { scope } = scopeMeta;
  const menu = useTaskContextMenu();
  const [now] = useState(() => new Date());
  const [zoom, setZoom] = useState<GanttZoom>("week");
  const [showCritical, setShowCritical] = useState(false);

  const visible = useVisibleTasks();
  const { scheduled, unscheduled } = useMemo(() => splitScheduledTasks(visible), [visible]);
  const projectIds = useMemo(() => [...new Set(scheduled.map(({ projectId }) => projectId))], [scheduled]);
  const { projects, isLoading } = useProjectsByIds(
    { lifeContext: scope.lifeContext, teamId: isTeamScope(scope) ? scope.teamId : null },
    projectIds,
  );
  const projectTitleOf = useCallback(
    (id: string) => resolveProjectLabel(projects, id) ?? (isLoading ? t("Project") : null),
    [projects, isLoading, t],
  );
  // This page doesn't load dependencies, so the critical path is just the longest task.
  const criticalIds = useMemo(() => computeCriticalPath(showCritical ? scheduled : [], []), [showCritical, scheduled]);

  if (visible.length === 0) {
    return <ChartEmptyState hint={msg("Add tasks with due dates to see them on the Gantt chart.")} />;
  }
  return (
    <div className="chart-view">
      <TaskContextMenuOverlays menu={menu} />
      <div className="chart-view__toolbar">
        <SegmentedControl ariaLabel={t("Zoom level")} options={ZOOM_OPTIONS} value={zoom} onChange={setZoom} />
        <span className="chart-view__spacer" />
        <Button
          size="sm"
          className="gantt__critical"
          aria-pressed={showCritical}
          onClick={() => setShowCritical(!showCritical)}
        >
          {t("Critical path")}
        </Button>
      </div>
      <TasksGanttGrid
        scheduled={scheduled}
        projectTitleOf={projectTitleOf}
        zoom={zoom}
        now={now}
        criticalIds={criticalIds}
        selectedId={selectedId}
        onOpen={openTask}
        onContextMenu={menu.openTaskContextMenu}
      />
      <TasksGanttUnscheduled tasks={unscheduled} onOpen={openTask} />
      <span className="sr" aria-live="polite">
        {formatCriticalPathAnnouncement(criticalIds.size)}
      </span>
    </div>
  );
}
