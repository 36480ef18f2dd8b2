import type { ComponentType } from "react";
import { type LazyModule, lazyModule } from "../../base/lazy-module";
import type { TaskView } from "../model/constants";
import { TasksListView } from "./list/list-view";

/** The list is loaded with the page, because it is the usual first view. Other views are loaded on first use. */
export const TASK_VIEW_REGISTRY: Readonly<Record<TaskView, LazyModule<ComponentType<{ now: Date }>>>> = {
  list: { load: async () => TasksListView, loaded: TasksListView },
  board: lazyModule(async () => (await import("./board/board-view")).TasksBoardView),
  calendar: lazyModule(async () => (await import("./calendar/calendar-view")).TasksCalendarShell),
  table: lazyModule(async () => (await import("./table/table-view")).TasksTableView),
  timeline: lazyModule(async () => (await import("./timeline/timeline-view")).TasksTimelineView),
  gantt: lazyModule(async () => (await import("./gantt/gantt-view")).TasksGanttView),
};
