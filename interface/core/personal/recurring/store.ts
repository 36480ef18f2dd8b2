import type { RecurringTask } from "@shared/productivity/recurring-tasks";
import { onRecurringTasksDataChanged } from "../../../data/data-events";
import { makeTitledOnce } from "../../../data/lost-answers";
import { createResource } from "../../../data/resource";
import { reuseUnchanged } from "../../../data/reuse-unchanged";
import { type ScopeRef, scopeKey, scopeTeamId } from "../../teams/productivity-scope";
import { type NewRecurringTask, recurringTaskRequests } from "./requests";

/** The recurring tasks of a scope, including paused ones. */
export const recurringTasksResource = createResource<ScopeRef, readonly RecurringTask[]>({
  keyOf: scopeKey,
  teamOf: scopeTeamId,
  initial: [],
  changedBy: onRecurringTasksDataChanged,
  read: async (scope, held) =>
    reuseUnchanged((await recurringTaskRequests(scope).list()).recurringTasks, held, ({ id }) => id),
});

export function createRecurringTask(scope: ScopeRef, draft: NewRecurringTask): Promise<RecurringTask> {
  const requests = recurringTaskRequests(scope);
  return recurringTasksResource.write({
    only: scope,
    send: () =>
      makeTitledOnce({
        key: JSON.stringify(["recurring task", scopeKey(scope), draft]),
        known: recurringTasksResource.peek(scope) ?? [],
        send: () => requests.create(draft),
        title: draft.title,
        list: async () => (await requests.list()).recurringTasks,
      }),
    commit: (rules, created) => (rules.some(({ id }) => id === created.id) ? rules : [created, ...rules]),
  });
}
