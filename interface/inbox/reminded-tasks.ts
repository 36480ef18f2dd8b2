import type { Task } from "@shared/productivity/tasks";
import { inboxList, type OWN_INBOX } from "../core/inbox/store";
import { onTasksDataChanged } from "../data/data-events";
import { createResource } from "../data/resource";
import { readIfShown } from "../projects/dependencies/use-dependencies";
import { readMetaString } from "./model";

/** Each task takes a request. Older reminders keep the date that they came with. */
const MAX_TASKS = 10;

/** The tasks of teams that the latest reminders are about. Colleagues may have moved them since. */
export const remindedTeamTasks = createResource({
  keyOf: (key: typeof OWN_INBOX) => key,
  initial: [],
  async read(key): Promise<readonly Task[]> {
    const { list } = await inboxList.load(key);
    const reminders = list.filter((item) => item.type === "task_due" && readMetaString(item, "teamId"));
    const ids = new Set(reminders.flatMap((item) => readMetaString(item, "taskId") ?? []));
    const tasks = await Promise.all([...ids].slice(0, MAX_TASKS).map(readIfShown));
    // Without the titles: a reminder that names its task is longer, and would move what is below it.
    return tasks.flat().map((task) => ({ ...task, title: "" }));
  },
  restMs: 30_000,
  changedBy: onTasksDataChanged,
  concerns: ({ teamId }) => teamId !== undefined,
});
