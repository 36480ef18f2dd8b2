import type { TaskDependency } from "@shared/productivity/task-dependencies";
import type { Task } from "@shared/productivity/tasks";
import { useMemo, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { dayKeyFromDate, parseDayKey } from "../../../kit/dates/days";
import { useTimeZone } from "../../../kit/dates/use-time-zone";
import { EmptyState } from "../../../kit/states/empty-state";
import { useTasks } from "../../store/context";
import { ProjectTimelineChart } from "./chart";
import { useTimelineDateQueue } from "./date-queue";
import { readProjectDepsVisible, readProjectZoom, writeProjectDepsVisible, writeProjectZoom } from "./preferences";
import { buildTimelineRange } from "./range";
import { datesAfterDrag, splitTimelineTasks } from "./rows";
import { TimelineToolbar } from "./toolbar";
import { UnscheduledTray } from "./unscheduled-tray";
import "./timeline.css";

interface TaskTimelineProps {
  /** Tasks of the nearest store, which saves their new dates. */
  tasks: readonly Task[];
  /** The id of a project or the name of a page. The zoom is remembered for it. */
  preferencesId: string;
  barColor: (task: Task) => string;
  now: Date;
  /** The dependencies between the tasks, and those with conflicting dates. */
  dependencies?: Record<"edges" | "conflicts", readonly TaskDependency[]>;
  readOnly?: boolean;
}

const never = () => false;

export function TaskTimeline({
  tasks,
  preferencesId,
  barColor,
  now,
  dependencies,
  readOnly = false,
}: TaskTimelineProps) {
  const { t } = useTranslation();
  const { selectedId, openTask, updateTask, canDragTask } = useTasks();
  const { queue, pending } = useTimelineDateQueue(updateTask);
  const [zoom, setZoom] = useState(() => readProjectZoom(preferencesId));
  const [shift, setShift] = useState(0);
  const [trayDragId, setTrayDragId] = useState<string | null>(null);

  const [showDeps, setShowDeps] = useState(() => readProjectDepsVisible(preferencesId));
  const canDrag = readOnly ? never : canDragTask;

  const { edges, conflicts } = dependencies ?? {};
  const conflictIds = useMemo(() => new Set(conflicts?.map(({ successorId }) => successorId)), [conflicts]);
  const arrows = useMemo(
    () => (showDeps && edges ? edges.map((edge) => ({ ...edge, conflict: conflictIds.has(edge.successorId) })) : []),
    [showDeps, edges, conflictIds],
  );

  const today = dayKeyFromDate(now);
  const timeZone = useTimeZone();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the days begin at other times in another time zone
  const range = useMemo(() => buildTimelineRange(zoom, shift, parseDayKey(today)), [zoom, shift, today, timeZone]);
  const { dated, unscheduled } = useMemo(
    () => splitTimelineTasks(tasks.map((task) => (pending.has(task.id) ? { ...task, ...pending.get(task.id) } : task))),
    [tasks, pending],
  );

  const schedule = (taskId: string) => (day: string) => {
    queue(taskId, { startDate: day, dueDate: day });
    setTrayDragId(null);
  };

  return (
    <div className="chart-view">
      <TimelineToolbar
        zoom={zoom}
        rangeLabel={range.label}
        onToday={() => setShift(0)}
        onShift={(direction) => setShift(shift + direction)}
        onZoom={(chosen) => {
          setZoom(chosen);
          setShift(0);
          writeProjectZoom(preferencesId, chosen);
        }}
        dependencies={
          conflicts && {
            shown: showDeps,
            conflictCount: conflicts.length,
            onToggle() {
              setShowDeps(!showDeps);
              writeProjectDepsVisible(preferencesId, !showDeps);
            },
            onConflict: () => conflicts[0] && openTask(conflicts[0].successorId),
          }
        }
      />
      {dated.length === 0 ? (
        <EmptyState
          compact
          className="pj-tl__empty"
          title={t("Nothing scheduled yet")}
          hint={t("Give tasks a start or due date to see them here.")}
        />
      ) : (
        <ProjectTimelineChart
          tasks={dated}
          range={range}
          zoom={zoom}
          barColor={barColor}
          canMove={canDrag}
          dependencies={arrows}
          conflictIds={conflictIds}
          selectedId={selectedId}
          onOpenTask={openTask}
          onMove={(task, mode, deltaDays) => queue(task.id, datesAfterDrag(task, mode, deltaDays))}
          onDropOnDay={trayDragId ? schedule(trayDragId) : undefined}
        />
      )}
      {unscheduled.length > 0 && (
        <UnscheduledTray
          tasks={unscheduled}
          readOnly={readOnly}
          canDrag={canDrag}
          onDrag={setTrayDragId}
          onOpen={openTask}
        />
      )}
    </div>
  );
}
