import { msg } from "@shared/i18n/msg";
import { useTasks } from "../../store/context";
import { ChartEmptyState } from "../empty-states";
import { useVisibleTasks } from "../use-visible-tasks";
import { resolveTimelineBarColor } from "./bar-color";
import { TaskTimeline } from "./task-timeline";

const TASKS_TIMELINE_PREFS_KEY = "tasks-page";

export function TasksTimelineView({ now }: { now: Date }) {
  const { categories } = useTasks();
  const visible = useVisibleTasks();
  if (visible.length === 0) {
    return <ChartEmptyState hint={msg("Give tasks a start or due date to see them on the timeline.")} />;
  }
  return (
    <TaskTimeline
      tasks={visible}
      preferencesId={TASKS_TIMELINE_PREFS_KEY}
      barColor={(task) => resolveTimelineBarColor(task, categories)}
      now={now}
    />
  );
}
