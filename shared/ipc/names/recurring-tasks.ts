import type { NamesOf } from "../requests";

export const recurringTasksNames: NamesOf<"recurringTasks"> = {};
