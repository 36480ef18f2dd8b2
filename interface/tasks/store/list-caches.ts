import type { LifeContext } from "@shared/common/life-context";
import type { Task } from "@shared/productivity/tasks";
import { createAccountCache } from "../../data/client-caches";

const PAGE_SIZE = 100;

/** The whole personal list of each life context. */
export const personalTaskListCache = createAccountCache<readonly Task[]>();

/** Every task of a life context, page by page; one that moved between two pages counts once. */
export async function fetchPersonalTasks(lifeContext: LifeContext): Promise<readonly Task[]> {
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
