import type { Task } from "@shared/productivity/tasks";
import { createStateCell } from "../../base/state-cell";
import { registerClearableCache } from "../../data/client-caches";
import { resolveTaskId } from "./task-ids";

export type TaskEdit = (task: Task) => Task;

/**
 * What the user has done and the service hasn't answered yet. It is laid over the confirmed lists and never written
 * into them, so a failure takes back exactly its own change and no refresh can undo one.
 */
interface PendingChanges {
  /** Newest first. */
  placeholders: readonly Task[];
  /** One entry for each write, oldest first, by task id. */
  edits: readonly ReadonlyMap<string, TaskEdit>[];
}

const NONE: PendingChanges = { placeholders: [], edits: [] };
export const pendingChanges = createStateCell(NONE);
const { get, set } = pendingChanges;

registerClearableCache(() => set(NONE));

/** Answers how to take it away again. */
export function showPlaceholder(task: Task): () => void {
  set({ placeholders: [task, ...get().placeholders] });
  return () => set({ placeholders: get().placeholders.filter((other) => other !== task) });
}

/** Answers how to take them away again. */
export function showEdits(edits: ReadonlyMap<string, TaskEdit>): () => void {
  const steady = new Map([...edits].map(([id, edit]) => [id, remembering(edit)]));
  set({ edits: [...get().edits, steady] });
  return () => set({ edits: get().edits.filter((other) => other !== steady) });
}

/** The same task gives the same edited one, which spares its row a drawing. */
function remembering(edit: TaskEdit): TaskEdit {
  let last: { task: Task; edited: Task } | undefined;
  return (task) => {
    if (last?.task !== task) {
      last = { task, edited: edit(task) };
    }
    return last.edited;
  };
}

export function withPendingEdits(tasks: readonly Task[], edits = get().edits): readonly Task[] {
  if (edits.length === 0) {
    return tasks;
  }
  const editsById = new Map<string, TaskEdit[]>();
  for (const [id, edit] of edits.flatMap((write) => [...write])) {
    const storedId = resolveTaskId(id);
    editsById.set(storedId, [...(editsById.get(storedId) ?? []), edit]);
  }
  const edited = tasks.map((task) => editsById.get(task.id)?.reduce((shown, edit) => edit(shown), task) ?? task);
  return edited.some((task, index) => task !== tasks[index]) ? edited : tasks;
}
