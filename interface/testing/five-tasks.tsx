import type { Task } from "@shared/productivity/tasks";
import { renderWithTasks } from "./task-store";
import { makeTask, testId } from "./tasks";

export const [A, B, C, D, E] = [testId(1), testId(2), testId(3), testId(4), testId(5)] as const;
export const ALL = [A, B, C, D, E];

/** A task store with the tasks "a" to "e", in this order. */
export async function openFiveTasks() {
  const tasks = ALL.map((id, position) => makeTask({ id, position, title: "abcde".charAt(position) }));
  const drawn = await renderWithTasks(null, { tasks });
  const { store, service } = drawn;
  return {
    ...drawn,
    shown: <Field extends keyof Task>(field: Field) => store().tasks.map((task) => task[field]),
    order: () => orderOf(store().tasks),
    patches: () => service.api.update.mock.calls.map(([, patch]) => patch),
  };
}

/** The tasks' titles in the order of their positions. */
export const orderOf = (tasks: Iterable<Task>) =>
  [...tasks]
    .sort((one, other) => one.position - other.position)
    .map(({ title }) => title)
    .join("");
