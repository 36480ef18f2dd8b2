import type { RecurringTask } from "@shared/productivity/recurring-tasks";
import { createAccountCache, registerTeamCache } from "../../../data/client-caches";

/** By the team's id, or by the life context for the user's own. */
export const recurringTasksListCache = createAccountCache<RecurringTask[]>();

registerTeamCache((teamId) => recurringTasksListCache.invalidate(teamId));
