import type { Task } from "@shared/productivity/tasks";

/** Which tasks a list is for. */
export interface TaskListRule {
  archived: boolean;
  admits: (task: Task) => boolean;
}

/** Something the service has done, told to any list. It answers the same list when that isn't concerned. */
export type TaskListChange = (tasks: readonly Task[], rule: TaskListRule) => readonly Task[];

export const addTask =
  (task: Task): TaskListChange =>
  (tasks, { admits }) =>
    admits(task) && !tasks.some(({ id }) => id === task.id) ? [task, ...tasks] : tasks;

export const removeTasks =
  (ids: ReadonlySet<string>): TaskListChange =>
  (tasks) =>
    tasks.some(({ id }) => ids.has(id)) ? tasks.filter(({ id }) => !ids.has(id)) : tasks;

/** A task that is archived or brought back leaves its list. One that a list lacks is not added. */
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

const isOlder = (answer: Task, held: Task) => Date.parse(answer.updatedAt) < Date.parse(held.updatedAt);

/** Only what a write has written. */
export const takeFields =
  (answer: Task, fields: readonly string[]) =>
  (held: Task): Task => ({
    ...held,
    ...Object.fromEntries(Object.entries(answer).filter(([field]) => fields.includes(field))),
    ...(fields.includes("categoryId") && { category: answer.category }),
    updatedAt: isOlder(answer, held) ? held.updatedAt : answer.updatedAt,
  });

/** The whole answer, unless a later one has overtaken it. */
export const takeAnswer =
  (answer: Task, fields: readonly string[]) =>
  (held: Task): Task =>
    isOlder(answer, held) ? takeFields(answer, fields)(held) : answer;

/** The fetched list, made of the records held already wherever they say the same: their rows aren't drawn anew. */
export function keepUnchanged(held: readonly Task[], fetched: readonly Task[]): readonly Task[] {
  const heldById = new Map(held.map((task) => [task.id, task]));
  const next = fetched.map((task) => {
    const before = heldById.get(task.id);
    return before && saysTheSame(before, task) ? before : task;
  });
  return next.length === held.length && next.every((task, index) => task === held[index]) ? held : next;
}

function saysTheSame(one: unknown, other: unknown): boolean {
  if (one === other) {
    return true;
  }
  if (typeof one !== "object" || typeof other !== "object" || one === null || other === null) {
    return false;
  }
  const fields = Object.keys(one);
  return (
    fields.length === Object.keys(other).length &&
    fields.every((field) => saysTheSame(Reflect.get(one, field), Reflect.get(other, field)))
  );
}
