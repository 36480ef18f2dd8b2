import type { Task } from "@shared/productivity/tasks";

const collected = new WeakMap<readonly Task[], readonly string[]>();

/** Computed on first use for each list, then remembered. */
export function collectDistinctTaskTags(tasks: readonly Task[]): readonly string[] {
  const tags =
    collected.get(tasks) ??
    [...new Set(tasks.flatMap((task) => task.tags.map((tag) => tag.trim())))]
      .filter(Boolean)
      .sort((one, other) => one.localeCompare(other));
  collected.set(tasks, tags);
  return tags;
}
