import type { LifeContext } from "@shared/common/life-context";
import type { TaskStatus } from "@shared/productivity/tasks";

export const TASK_PAGE_SIZE = 100;
/**
 * Pages have to be read one after another. The service allows larger ones, but processing one would block the window.
 */
export const FURTHER_PAGE_SIZE = 250;

/** The filters that the service applies. Search text, priority and tags are filtered here. */
export interface RemoteTaskFilterSpec {
  categoryId?: string | undefined;
  projectId?: string | undefined;
  assigneeId?: string | undefined;
  status?: TaskStatus | undefined;
}

type TaskListQuery = Parameters<typeof window.tasks.list>[0];

export const hasActiveRemoteTaskFilters = ({ categoryId, projectId, assigneeId, status }: RemoteTaskFilterSpec) =>
  Boolean(categoryId || projectId || assigneeId || status);

export const applyRemoteFilterFields = (
  query: TaskListQuery,
  { categoryId, projectId, assigneeId, status }: RemoteTaskFilterSpec,
): TaskListQuery => ({
  ...query,
  ...(categoryId && { category: categoryId }),
  ...(projectId && { projectId }),
  ...(assigneeId && { assigneeId }),
  ...(status && { status }),
});

export const buildRemoteListTasksQuery = (lifeContext: LifeContext, spec: RemoteTaskFilterSpec, archived = false) =>
  hasActiveRemoteTaskFilters(spec)
    ? applyRemoteFilterFields({ lifeContext, limit: TASK_PAGE_SIZE, archived }, spec)
    : null;

export function buildPersonalTaskListCacheKey(lifeContext: LifeContext, spec: RemoteTaskFilterSpec, archived = false) {
  if (!hasActiveRemoteTaskFilters(spec)) {
    return archived ? `${lifeContext}:archived` : lifeContext;
  }
  const { categoryId, projectId, assigneeId, status } = spec;
  return ["filter", lifeContext, archived ? "archived" : "active", categoryId, projectId, assigneeId, status].join(":");
}

/** The life context and filters that a cache key stands for. A filter that isn't set is an empty string. */
export function readPersonalTaskListCacheKey(key: string) {
  const [lifeContext = "", shelf = "", categoryId = "", projectId = "", assigneeId = "", status = ""] = key
    .replace(/^filter:/, "")
    .split(":");
  return { lifeContext, archived: shelf === "archived", categoryId, projectId, assigneeId, status };
}
