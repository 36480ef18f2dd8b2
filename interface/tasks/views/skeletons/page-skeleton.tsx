import { useSearchParams } from "react-router";
import { useTranslation } from "../../../base/i18n";
import type { CalendarMode } from "../../../core/calendar/address";
import { TasksCalendarSkeleton } from "../../../core/calendar/grid/skeleton";
import { SkeletonRegion } from "../../../kit/states/skeleton";
import type { TaskView } from "../../model/constants";
import { TasksBoardSkeleton } from "./board-skeleton";
import { TasksGanttSkeleton, TasksTimelineSkeleton } from "./chart-skeletons";
import { TasksListSkeleton } from "./list-skeleton";
import "./skeletons.css";

interface TasksViewSkeletonProps {
  view: TaskView;
  showGroupHeaders?: boolean;
  calMode?: CalendarMode;
  calAnchor?: Date;
}

/** Without `view`, it is the placeholder of the whole page. */
export const TasksPageSkeleton = ({ view, ...shape }: Partial<TasksViewSkeletonProps>) =>
  view ? <TasksViewSkeleton view={view} {...shape} /> : <TasksRouteSkeleton />;

export function TasksViewSkeleton({
  view,
  showGroupHeaders = true,
  calMode = "month",
  calAnchor = new Date(),
}: TasksViewSkeletonProps) {
  switch (view) {
    case "board":
      return <TasksBoardSkeleton />;
    case "calendar":
      return <TasksCalendarSkeleton mode={calMode} anchor={calAnchor} />;
    case "timeline":
      return <TasksTimelineSkeleton />;
    case "gantt":
      return <TasksGanttSkeleton />;
    default:
      return <TasksListSkeleton showGroupHeaders={showGroupHeaders} />;
  }
}

/** `fallback` is the view that opens if the address doesn't contain one. */
export function TasksRouteSkeleton({ fallback = "list" }: { fallback?: TaskView }) {
  const { t } = useTranslation();
  const view = useSearchParams()[0].get("view") ?? fallback;
  return (
    <SkeletonRegion label={t("Loading tasks")} className="tasks-route-skeleton">
      <TasksViewSkeleton view={view === "board" || view === "timeline" ? view : "list"} />
    </SkeletonRegion>
  );
}
