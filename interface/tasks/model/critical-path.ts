import { DAY_MS } from "@shared/common/durations";
import type { Task } from "@shared/productivity/tasks";

/** The successor can only start when the predecessor is completed. */
export interface GanttDependencyEdge {
  predecessorTaskId: string;
  successorTaskId: string;
}

type Planned = Pick<Task, "id" | "status" | "startDate" | "dueDate">;

interface Step {
  id: string;
  days: number;
  successors: Step[];
  waitingFor: number;
  /** The length of the longest chain that ends at this task. */
  distance: number;
  previous: Step | null;
}

export function taskDurationDays({ startDate, dueDate }: Planned): number {
  return dueDate ? Math.max(0, Math.round((Date.parse(dueDate) - Date.parse(startDate ?? dueDate)) / DAY_MS)) + 1 : 0;
}

/** The open tasks on the longest chain. Empty if the dependencies form a cycle. */
export function computeCriticalPath(
  tasks: readonly Planned[],
  dependencies: readonly GanttDependencyEdge[],
): Set<string> {
  const steps = buildDependencyGraph(tasks, dependencies);
  const order = topologicalOrder(steps);
  if (order.length < steps.length) {
    return new Set();
  }
  for (const step of order) {
    for (const next of step.successors) {
      if (step.distance + next.days > next.distance) {
        next.distance = step.distance + next.days;
        next.previous = step;
      }
    }
  }
  return walkLongestPath(steps);
}

function buildDependencyGraph(tasks: readonly Planned[], dependencies: readonly GanttDependencyEdge[]): Step[] {
  const steps = new Map<string, Step>();
  for (const task of tasks.filter(({ status }) => status !== "done")) {
    const days = taskDurationDays(task);
    steps.set(task.id, { id: task.id, days, successors: [], waitingFor: 0, distance: days, previous: null });
  }
  for (const edge of dependencies) {
    const [predecessor, successor] = [steps.get(edge.predecessorTaskId), steps.get(edge.successorTaskId)];
    if (predecessor && successor) {
      predecessor.successors.push(successor);
      successor.waitingFor += 1;
    }
  }
  return [...steps.values()];
}

function topologicalOrder(steps: readonly Step[]): Step[] {
  const order = steps.filter((step) => step.waitingFor === 0);
  // The loop also visits tasks that are added to `order` while it runs.
  for (const step of order) {
    for (const next of step.successors) {
      next.waitingFor -= 1;
      if (next.waitingFor === 0) {
        order.push(next);
      }
    }
  }
  return order;
}

function walkLongestPath(steps: readonly Step[]): Set<string> {
  const end = steps.reduce<Step | null>((best, step) => (step.distance > (best?.distance ?? 0) ? step : best), null);
  const ids = new Set<string>();
  for (let step = end; step; step = step.previous) {
    ids.add(step.id);
  }
  return ids;
}
