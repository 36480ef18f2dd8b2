import type { Task } from "@shared/productivity/tasks";
import { useMemo, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { EmptyState } from "../../../kit";
import { dayKeyFromDate, parseDayKey } from "../../../kit/dates/days";
import { useTasks } from "../../store/context";
import { ProjectTimelineChart } from "./chart";
import { useTimelineDateQueue } from "./date-queue";
import { readProjectZoom, writeProjectZoom } from "./preferences";
import { buildTimelineRange } from "./range";
import { datesAfterDrag, splitTimelineTasks } from "./rows";
import { TimelineToolbar } from "./toolbar";
import { UnscheduledTray } from "./unscheduled-tray";
import "./timeline.css";

interface TaskTimelineProps {
  /** Of the nearest store, which takes their new dates. */
  tasks: readonly Task[];
  /** Whose zoom is remembered: a project's id, or a page's name. */
  preferencesId: string;
  barColor: (task: Task) => string;
  now: Date;
}

export function TaskTimeline({ tasks, preferencesId, barColor, now }: TaskTimelineProps) {
  const { t } = useTranslation();
  const { selectedId, openTask, updateTask, canDragTask } = useTasks();
  const { queue, pending } = useTimelineDateQueue(updateTask);
  const [zoom, setZoom] = useState(() => readProjectZoom(preferencesId));
  const [shift, setShift] = useState(0);
  const [trayDragId, setTrayDragId] = useState<string | null>(null);

  const today = dayKeyFromDate(now);
  const range = useMemo(() => buildTimelineRange(zoom, shift, parseDayKey(today)), [zoom, shift, today]);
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
          canMove={canDragTask}
          selectedId={selectedId}
          onOpenTask={openTask}
          onMove={(task, mode, deltaDays) => queue(task.id, datesAfterDrag(task, mode, deltaDays))}
          onDropOnDay={trayDragId ? schedule(trayDragId) : undefined}
        />
      )}
      {unscheduled.length > 0 && (
        <UnscheduledTray tasks={unscheduled} canDrag={canDragTask} onDrag={setTrayDragId} onOpen={openTask} />
      )}
    </div>
  );
}
