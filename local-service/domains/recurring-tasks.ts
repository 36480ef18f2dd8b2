import { recurringTasksApi } from "@shared/api/recurring-tasks";
import type { LifeContext } from "@shared/common/life-context";
import { recurringTaskSchema } from "@shared/productivity/recurring-tasks";
import { TASK_CATEGORY_PM_ID } from "@shared/productivity/task-categories";
import { Records } from "../records";
import { type Caller, serve } from "../routes";
import { reachCategory } from "./task-categories";

export const recurringTasks = new Records("recurring-tasks", recurringTaskSchema, {
  missing: "RECURRING_TASK_NOT_FOUND",
  event: "recurring_tasks.changed",
  sharingForbidden: "RECURRING_TASK_VISIBILITY_FORBIDDEN",
});

type NewRule = Caller & { body: { lifeContext?: LifeContext; category?: string | undefined } };

/** A rule always names a category, which its request needn't do. */
function categoryOf(call: NewRule): string {
  const lifeContext = call.team?.lifeContext ?? call.body.lifeContext ?? "personal";
  return call.body.category ?? reachCategory(call, TASK_CATEGORY_PM_ID, lifeContext).id;
}

const defaults = (call: NewRule) => ({ status: "active", category: categoryOf(call), priority: "medium" }) as const;

const list = (call: Caller) => ({ recurringTasks: recurringTasks.list(call) });

export const recurringTaskRoutes = serve(recurringTasksApi, {
  list,
  create: (call) => recurringTasks.create(call, defaults(call)),
  update: (call) => recurringTasks.update(call),
  delete: recurringTasks.delete,
  listByTeam: list,
  createForTeam: (call) => recurringTasks.create(call, defaults(call)),
  updateForTeam: (call) => recurringTasks.update(call),
  deleteForTeam: recurringTasks.delete,
});
