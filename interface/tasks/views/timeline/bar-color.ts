import type { Task } from "@shared/productivity/tasks";
import { resolveTaskCategoryDisplay, type TaskCategoryDisplay } from "../../model/categories";

export const TIMELINE_NEUTRAL_BAR_COLOR = "var(--rd-text-3)";

export function resolveTimelineBarColor(task: Task, categories: readonly TaskCategoryDisplay[]): string {
  const { id, color } = resolveTaskCategoryDisplay(task, categories);
  return id && color ? color : TIMELINE_NEUTRAL_BAR_COLOR;
}
