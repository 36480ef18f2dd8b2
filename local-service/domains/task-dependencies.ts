import type { tasksApi } from "@shared/api/tasks";
import { taskDependencySchema } from "@shared/productivity/task-dependencies";
import { mayRead } from "../access";
import { Records } from "../records";
import { Refusal, refuse } from "../refusal";
import type { Handlers } from "../routes";
import type { Service } from "../state";
import { mayChangeTask, tasks } from "./task-records";

export const dependencies = new Records("task-dependencies", taskDependencySchema, {
  missing: "DEPENDENCY_NOT_FOUND",
  event: "tasks.changed",
});

const of = (service: Service, side: "predecessorId" | "successorId", taskId: string) =>
  dependencies.all(service).filter(({ record }) => record[side] === taskId);

const waitsFor = (service: Service, taskId: string, wanted: string): boolean =>
  taskId === wanted ||
  of(service, "successorId", taskId).some(({ record }) => waitsFor(service, record.predecessorId, wanted));

export function forgetDependencies(service: Service, taskId: string): void {
  for (const row of [...of(service, "predecessorId", taskId), ...of(service, "successorId", taskId)]) {
    dependencies.remove(service, row);
  }
}

type DependencyOperation = "listDependencies" | "createDependency" | "deleteDependency" | "batchUpdateDates";

export const dependencyHandlers: Pick<Handlers<typeof tasksApi>, DependencyOperation> = {
  listDependencies(call) {
    const { id } = tasks.get(call);
    const links = [...of(call.service, "successorId", id), ...of(call.service, "predecessorId", id)];
    return { dependencies: links.map(({ record }) => record) };
  },

  createDependency(call) {
    const { service, body, id: successorId } = call;
    const { owner, team } = tasks.reach(call, mayChangeTask);
    tasks.reach(call, mayRead, body.predecessorId);
    if (body.predecessorId === successorId) {
      return refuse(400, "SELF_DEPENDENCY");
    }
    if (waitsFor(service, body.predecessorId, successorId)) {
      return refuse(409, "DEPENDENCY_CYCLE");
    }
    if (of(service, "successorId", successorId).some(({ record }) => record.predecessorId === body.predecessorId)) {
      return refuse(409, "CONFLICT");
    }
    return dependencies.insert(service, { owner, team }, { ...body, successorId });
  },

  deleteDependency(call) {
    const { id } = tasks.reach(call, mayChangeTask).record;
    const row = of(call.service, "successorId", id).find(({ record }) => record.id === call.path.dependencyId);
    dependencies.remove(call.service, row ?? refuse(404, "DEPENDENCY_NOT_FOUND"));
    return { message: "Dependency removed" };
  },

  batchUpdateDates(call) {
    const updated = [];
    const conflicts = [];
    for (const { taskId, ...dates } of call.body.updates) {
      try {
        const { startDate, dueDate } = tasks.change(call.service, tasks.reach(call, mayChangeTask, taskId), dates);
        updated.push({ taskId, startDate, dueDate });
      } catch (error) {
        if (!(error instanceof Refusal)) {
          throw error;
        }
        conflicts.push({ taskId, reason: error.message });
      }
    }
    return { updated, conflicts };
  },
};
