import type { UserProfile } from "@shared/account/profile";
import type { Task } from "@shared/productivity/tasks";
import type { useToast } from "../../kit";
import type { TaskCategoryOption } from "../categories/use-task-categories";
import type { TaskListRule } from "./list-changes";
import type { TaskScopeMeta } from "./scope";
import type { TaskSyncGuard } from "./sync-guard";

/** All that a store's actions need of the screen. They keep their identity by asking for it when they run. */
export type TaskStoreHost = () => ReturnType<typeof useToast> & {
  scopeMeta: TaskScopeMeta;
  user: UserProfile | null;
  categories: readonly TaskCategoryOption[];
  list: HostedTaskList;
};

export interface HostedTaskList {
  rule: TaskListRule;
  syncGuard: TaskSyncGuard;
  /** It is loaded, and holds all active tasks of its scope. */
  isWhole: boolean;
  /** As the service last confirmed it, hidden tasks included. */
  read: () => readonly Task[];
  refresh: (options?: { force?: boolean }) => Promise<void>;
}
