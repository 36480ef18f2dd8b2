import { isRecord } from "@shared/common/read-field";
import type { Task } from "@shared/productivity/tasks";
import { isOldCopy, isOlder } from "../../data/reuse-unchanged";

/** Describes which tasks belong in a list. */
export interface TaskListRule {
  archived: boolean;
  admits: (task: Task) => boolean;
}

/**
 * A confirmed change, as a function that is applied to every list. It returns the same array if the list isn't
 * affected.
 */
export type TaskListChange = (tasks: readonly Task[], rule: TaskListRule) => readonly Task[];

export const addTask =
  (task: Task): TaskListChange =>
  (tasks, { admits }) =>
    admits(task) && !tasks.some(({ id }) => id === task.id) ? [task, ...tasks] : tasks;

export const removeTasks =
  (ids: ReadonlySet<string>): TaskListChange =>
  (tasks) =>
    tasks.some(({ id }) => ids.has(id)) ? tasks.filter(({ id }) => !ids.has(id)) : tasks;

/** Changes tasks that are in the list. One that is archived or restored is removed from it; none is added. */
export const changeTasks =
  (changes: ReadonlyMap<string, (task: Task) => Task>): TaskListChange =>
  (tasks, { archived }) => {
    let next: Task[] | undefined;
    const left = new Set<string>();
    tasks.forEach((task, index) => {
      const changed = changes.get(task.id)?.(task) ?? task;
      if (changed !== task) {
        next ??= [...tasks];
        next[index] = changed;
        if (changed.archivedAt !== task.archivedAt && (changed.archivedAt !== null) !== archived) {
          left.add(task.id);
        }
      }
    });
    return next?.filter(({ id }) => !left.has(id)) ?? tasks;
  };

export const changeTask = (id: string, change: (task: Task) => Task) => changeTasks(new Map([[id, change]]));

/** Takes over only the fields that a write has set. */
export const takeFields =
  (answer: Task, fields: readonly string[]) =>
  (held: Task): Task => ({
    ...held,
    ...Object.fromEntries(Object.entries(answer).filter(([field]) => fields.includes(field))),
    ...(fields.includes("categoryId") && { category: answer.category }),
    ...(fields.includes("status") && { completedAt: answer.completedAt, completedByUserId: answer.completedByUserId }),
    updatedAt: isOlder(answer, held) ? held.updatedAt : answer.updatedAt,
  });

/** Takes over the whole answer, or only the written fields if a newer version is already known. */
export const takeAnswer =
  (answer: Task, fields: readonly string[]) =>
  (held: Task): Task =>
    isOlder(answer, held) ? takeFields(answer, fields)(held) : answer;

/**
 * Returns a function that replaces a fetched task with the known object if both have the same content, so that its row
 * isn't drawn again, or if the fetched one is an old copy.
 */
export function keepUnchanged(held: readonly Task[]): (fetched: Task) => Task {
  const heldById = new Map(held.map((task) => [task.id, task]));
  return (fetched) => {
    const before = heldById.get(fetched.id);
    return before && (saysTheSame(before, fetched) || isOldCopy(fetched, before)) ? before : fetched;
  };
}

/** Deep comparison. It runs for every field of thousands of tasks, so it creates no objects. */
function saysTheSame(one: unknown, other: unknown): boolean {
  if (!isRecord(one) || !isRecord(other)) {
    return one === other;
  }
  let surplus = 0;
  for (const field in one) {
    if (one[field] !== other[field] && !saysTheSame(one[field], other[field])) {
      return false;
    }
    surplus += 1;
  }
  for (const _field in other) {
    surplus -= 1;
  }
  return surplus === 0;
}
