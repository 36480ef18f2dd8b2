import type { LifeContext } from "@shared/common/life-context";
import type { Task } from "@shared/productivity/tasks";

const PAGE_SIZE = 100;

/** Every task of a life context, page by page; one that moved between two pages counts once. */
export async function fetchAllTasks(lifeContext: LifeContext): Promise<Task[]> {
  const tasks = new Map<string, Task>();
  let cursor: string | undefined;
  do {
    const page = await window.tasks.list({ lifeContext, limit: PAGE_SIZE, ...(cursor && { cursor }) });
    for (const task of page.tasks) {
      tasks.set(task.id, task);
    }
    cursor = page.nextCursor;
  } while (cursor);
  return [...tasks.values()];
}
