import { drawnProjectColor } from "../../core/projects/colors";
import { useTasks } from "../../tasks/store/context";
import { TaskTimeline } from "../../tasks/views/timeline/task-timeline";
import { useProjectScreen } from "../detail/context";

/** Shows all of the project's tasks, regardless of the filters of list and board. */
export function ProjectTimelineView({ now }: { now: Date }) {
  const { project, caps, deps } = useProjectScreen();
  const color = drawnProjectColor(project.color);
  return (
    <TaskTimeline
      tasks={useTasks().tasks}
      preferencesId={project.id}
      barColor={() => color}
      now={now}
      dependencies={caps.hasDependencies ? deps : undefined}
      readOnly={caps.readOnly}
    />
  );
}
