import type { Task, TaskPriority } from "@shared/productivity/tasks";
import { resolveTaskCategoryId } from "./categories";

export type TaskPriorityFilter = TaskPriority | "all";

type VisibleFilters = Parameters<typeof buildTaskTest>;

export const filterVisibleTasks = (tasks: readonly Task[], ...filters: VisibleFilters): Task[] =>
  tasks.filter(buildTaskTest(...filters));

export const taskMatchesVisibleFilters = (task: Task, ...filters: VisibleFilters): boolean =>
  buildTaskTest(...filters)(task);

function buildTaskTest(
  search: string,
  filterCat: string,
  filterPriority: TaskPriorityFilter = "all",
  filterTags: readonly string[] = [],
  filterProjectId: string | null = null,
  includeCompleted = false,
  filterAssigneeId: string | null = null,
): (task: Task) => boolean {
  const query = search.trim().toLowerCase();
  // A search also finds completed tasks.
  const withDone = includeCompleted || query !== "";
  return (task) =>
    (withDone || task.status !== "done") &&
    (!filterProjectId || task.projectId === filterProjectId) &&
    (!filterAssigneeId || task.assigneeId === filterAssigneeId) &&
    (filterCat === "all" || resolveTaskCategoryId(task) === filterCat) &&
    (filterPriority === "all" || task.priority === filterPriority) &&
    (filterTags.length === 0 || filterTags.some((tag) => task.tags.includes(tag))) &&
    (!query || searchText(task).includes(query));
}

/** The searchable text of each task, so that it isn't created again for each typed letter. */
const searchTexts = new WeakMap<Task, string>();

function searchText(task: Task): string {
  let text = searchTexts.get(task);
  if (text === undefined) {
    text = `${task.title} ${task.description ?? ""} ${task.tags.join(" ")}`.toLowerCase();
    searchTexts.set(task, text);
  }
  return text;
}
