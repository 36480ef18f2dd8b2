/*
 * Keeps recurring tasks and creates ordinary tasks from those whose day has come. A new recurring
 * task is checked at once, and makeRecurringTasks checks the stored ones for the time it is given.
 * Both use makeTaskIfDue, which inserts the task and then moves the due date past today, so
 * another run on the same day adds nothing.
 */
import { recurringTasksApi } from "@shared/api/recurring-tasks";
import type { LifeContext } from "@shared/common/life-context";
import { type RecurringTask, recurringTaskSchema } from "@shared/productivity/recurring-tasks";
import { TASK_CATEGORY_PM_ID } from "@shared/productivity/task-categories";
import type { Row } from "../access";
import { Records } from "../records";
import { type Caller, serve } from "../routes";
import type { Service } from "../state";
import { hasDayCome, nextDueDateAfter } from "./recurring-schedule";
import { reachCategory } from "./task-categories";
import { categories, tasks } from "./task-records";

export const recurringTasks = new Records("recurring-tasks", recurringTaskSchema, {
  missing: "RECURRING_TASK_NOT_FOUND",
  event: "recurring_tasks.changed",
  sharingForbidden: "RECURRING_TASK_VISIBILITY_FORBIDDEN",
});

type NewRule = Caller & { body: { lifeContext?: LifeContext; category?: string | undefined } };

/** Recurring tasks always have a category, even if the request doesn't contain one. */
function categoryOf(call: NewRule): string {
  // The team's life context wins over the one in the request, and "personal" is used if neither is
  // there.
  const lifeContext = call.team?.lifeContext ?? call.body.lifeContext ?? "personal";
  // The category is looked up only if the request names none, because the lookup can add built-in
  // categories for the user.
  return call.body.category ?? reachCategory(call, TASK_CATEGORY_PM_ID, lifeContext).id;
}

const defaults = (call: NewRule) => ({ status: "active", category: categoryOf(call), priority: "medium" }) as const;

const list = (call: Caller & { query: object }) => ({
  recurringTasks: recurringTasks.list({ ...call, query: { ...call.query, newestFirst: true } }),
});

function create(
  call: NewRule & { body: Pick<RecurringTask, "title" | "frequency" | "interval" | "dueTime" | "nextDueDate"> },
): RecurringTask {
  const { id } = recurringTasks.create(call, defaults(call));
  // The record that create returns lacks the owner and team, so the whole row is fetched for
  // makeTaskIfDue.
  return makeTaskIfDue(call.service, recurringTasks.reach(call, undefined, id), new Date());
}

/** Creates one task, even if several due dates have passed. Returns the recurring task with its next due date. */
function makeTaskIfDue(service: Service, row: Row<RecurringTask>, now: Date): RecurringTask {
  // What is taken out here must not reach the new task through the remaining fields. The id,
  // status and timestamps belong to the recurring task, while the category and due date are handed
  // over in another form.
  const { id, status, category: categoryId, nextDueDate, createdAt, updatedAt, ...fields } = row.record;
  if (status !== "active" || !hasDayCome(row.record, now)) {
    return row.record;
  }
  // If the category no longer exists, the task is created without one.
  const category = categories.find(service, categoryId)?.record ?? null;
  // The row serves as the place of the new task, which so gets the same owner and team.
  tasks.insert(service, row, {
    ...fields,
    status: "todo",
    position: 0,
    category,
    categoryId: category?.id ?? null,
    dueDate: nextDueDate,
    recurringTaskId: id,
  });
  // This comes after the insert, which uses the old date. For example, a task that is due every 3
  // days from March 11 and is first checked on March 20 yields one task due March 11, and the next
  // date becomes March 23.
  return recurringTasks.change(service, row, {
    nextDueDate: nextDueDateAfter(row.record, now),
    lastGeneratedAt: now.toISOString(),
  });
}

export function makeRecurringTasks(service: Service, now: Date): void {
  for (const row of recurringTasks.all(service)) {
    makeTaskIfDue(service, row, now);
  }
}

export const recurringTaskRoutes = serve(recurringTasksApi, {
  list,
  create,
  update: (call) => recurringTasks.update(call),
  delete: recurringTasks.delete,
  listByTeam: list,
  createForTeam: create,
  updateForTeam: (call) => recurringTasks.update(call),
  deleteForTeam: recurringTasks.delete,
});
