import type { ComponentType } from "react";
import { type LazyModule, lazyModule } from "../../base/lazy-module";
import type { TaskView } from "../model/constants";

const placeholder = lazyModule(async () => (await import("../../shell/routes/placeholder-page")).default);

/** Each is fetched when it is first shown. */
export const TASK_VIEW_REGISTRY: Readonly<Record<TaskView, LazyModule<ComponentType<{ now: Date }>>>> = {
  list: lazyModule(async () => (await import("./list/list-view")).TasksListView),
  board: lazyModule(async () => (await import("./board/board-view")).TasksBoardView),
  calendar: placeholder,
  table: lazyModule(async () => (await import("./table/table-view")).TasksTableView),
  timeline: lazyModule(async () => (await import("./timeline/timeline-view")).TasksTimelineView),
  gantt: lazyModule(async () => (await import("./gantt/gantt-view")).TasksGanttView),
};
