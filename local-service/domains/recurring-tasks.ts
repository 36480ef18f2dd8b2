import { recurringTasksApi } from "@shared/api/recurring-tasks";
import type { LifeContext } from "@shared/common/life-context";
import { recurringTaskSchema } from "@shared/productivity/recurring-tasks";
import { Records } from "../records";
import { type Caller, serve } from "../routes";
import { categories } from "./task-records";

export const recurringTasks = new Records("recurring-tasks", recurringTaskSchema, {
  missing: "RECURRING_TASK_NOT_FOUND",
  event: "recurring_tasks.changed",
  sharingForbidden: "RECURRING_TASK_VISIBILITY_FORBIDDEN",
});

type NewRule = Caller & { body: { lifeContext?: LifeContext; category?: string | undefined } };

/** A rule always names a category, which its request needn't do. */
function defaultCategory({ service, user, team, body }: NewRule): string {
  const lifeContext = team?.lifeContext ?? body.lifeContext ?? "personal";
  const rows = categories.all(service);
  const first = rows.find(({ owner, record }) => owner === user.id && record.lifeContext === lifeContext)?.record;
  const general = { name: "General", color: "#64748b", lifeContext };
  return (first ?? categories.insert(service, { owner: user.id, team: null }, general)).id;
}

const defaults = (call: NewRule) =>
  ({ status: "active", category: call.body.category ?? defaultCategory(call), priority: "medium" }) as const;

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
