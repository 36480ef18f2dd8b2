import { groupBy } from "@shared/common/group-by";
import type { TaskDependency } from "@shared/productivity/task-dependencies";
import type { Task } from "@shared/productivity/tasks";
import { daysBetween } from "../../kit/dates/days";
import { isPersistedTaskId } from "../../tasks/store/task-ids";
import { splitTimelineTasks } from "../../tasks/views/timeline/rows";

/** Links are asked for task by task, so only of this many. */
const DEPENDENCY_TASK_CAP = 50;

type Edges = readonly TaskDependency[];
type TasksById = ReadonlyMap<string, Task>;
export type LinkEnd = "predecessorId" | "successorId";

export function tasksAskedForLinks(tasks: readonly Task[]): string[] {
  const { dated, unscheduled } = splitTimelineTasks(tasks.filter(({ id }) => isPersistedTaskId(id)));
  return [...dated, ...unscheduled].slice(0, DEPENDENCY_TASK_CAP).map(({ id }) => id);
}

/** A predecessor that isn't among the tasks counts as not done. */
export const blockedTaskIds = (edges: Edges, tasks: TasksById): Set<string> =>
  new Set(edges.filter((edge) => tasks.get(edge.predecessorId)?.status !== "done").map((edge) => edge.successorId));

/** By local days: without a lag a task may start on the day on which its predecessor is due. */
export function isDateConflict({ predecessorId, successorId, lagDays }: TaskDependency, tasks: TasksById): boolean {
  const due = tasks.get(predecessorId)?.dueDate;
  const successor = tasks.get(successorId);
  const start = successor?.startDate ?? successor?.dueDate;
  return Boolean(due && start && daysBetween(new Date(due), new Date(start)) < lagDays);
}

/** The task and all that its links lead to, each walked from one end to the other. */
function reachedFrom(taskId: string, edges: Edges, from: LinkEnd, to: LinkEnd): Set<string> {
  const leaving = groupBy(edges, (edge) => edge[from]);
  const reached = new Set([taskId]);
  for (const id of reached) {
    for (const edge of leaving.get(id) ?? []) {
      reached.add(edge[to]);
    }
  }
  return reached;
}

/** The open tasks that can be linked to this one without repeating a link or closing a cycle. */
export function dependencyCandidates(taskId: string, tasks: readonly Task[], edges: Edges, query: string) {
  const needle = query.trim().toLowerCase();
  const open = tasks.filter(
    ({ id, status, title }) => status !== "done" && isPersistedTaskId(id) && title.toLowerCase().includes(needle),
  );
  const candidates = (theirs: LinkEnd, own: LinkEnd) => {
    const inCycle = reachedFrom(taskId, edges, theirs, own);
    const linked = new Set(edges.filter((edge) => edge[own] === taskId).map((edge) => edge[theirs]));
    return open.filter(({ id }) => !inCycle.has(id) && !linked.has(id));
  };
  return { blockedBy: candidates("predecessorId", "successorId"), blocks: candidates("successorId", "predecessorId") };
}
