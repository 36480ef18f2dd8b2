import { taskPrioritySchema, taskStatusSchema } from "@shared/productivity/tasks";
import { completion, tasks } from "../domains/task-records";
import type { Place } from "../records";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";

const DUE_DAYS = [-2, 0, 0, 1, 3, 5, 12, 30, null, null, null];
/** The completed tasks are spread over half a year. It is a prime number, so that all days occur. */
const COMPLETION_DAYS = 181;
const TAGS = [[], ["errands"], [], ["calls", "waiting"], []];

/** Adds a long list of tasks for measuring, with all combinations of status, priority and due day. */
export function seedManyTasks(service: Service, place: Place, count: number, common: object, positionStep = 1): void {
  const drafts = Array.from({ length: count }, (_, index) => {
    const pick = <Value>(values: readonly Value[]) => values[index % values.length];
    const status = pick(taskStatusSchema.options);
    const due = pick(DUE_DAYS);
    return {
      title: `Task ${index + 1}`,
      status,
      priority: pick(taskPrioritySchema.options),
      dueDate: typeof due === "number" ? inDays(due) : null,
      tags: pick(TAGS),
      position: index * positionStep,
      ...completion(place.owner, "todo", status),
      ...(status === "done" && { completedAt: pastDay(-(index % COMPLETION_DAYS), "12:00") }),
      ...(place.team && { visibility: "public", memberAccess: "edit" }),
      ...common,
    };
  });
  tasks.insertMany(service, place, drafts);
}
