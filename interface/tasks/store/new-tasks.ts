import type { Task } from "@shared/productivity/tasks";
import { registerClearableCache } from "../../data/client-caches";
import { steadyTaskKey } from "./task-ids";

/** The temporary ids of the user's own new tasks, until a list has shown them. */
const unseen = new Set<string>();
registerClearableCache(() => unseen.clear());

export const noteNewTask = (tempId: string): void => void unseen.add(tempId);

/** Returns those that the user has just made, each only once. */
export const takeNewTasks = (tasks: readonly Task[]): readonly Task[] =>
  unseen.size > 0 ? tasks.filter(({ id }) => unseen.delete(steadyTaskKey(id))) : [];
