import type { RecurringTask } from "@shared/productivity/recurring-tasks";
import { onRecurringTasksDataChanged } from "../../../data/data-events";
import { createResource } from "../../../data/resource";
import { reuseUnchanged } from "../../../data/reuse-unchanged";
import { type ScopeRef, scopeKey, scopeTeamId } from "../../teams/productivity-scope";
import { recurringTaskRequests } from "./requests";

/** A scope's recurring tasks, the paused ones too, in the service's order. */
export const recurringTasksResource = createResource<ScopeRef, readonly RecurringTask[]>({
  keyOf: scopeKey,
  teamOf: scopeTeamId,
  initial: [],
  changedBy: onRecurringTasksDataChanged,
  read: async (scope, held) =>
    reuseUnchanged((await recurringTaskRequests(scope).list()).recurringTasks, held, ({ id }) => id),
});
