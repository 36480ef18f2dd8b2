import type { SharingVisibility } from "@shared/common/sharing";
import { createProjectRequestSchema } from "@shared/productivity/projects";
import { createRoutineRequestSchema } from "@shared/productivity/routines";
import { createTaskRequestSchema } from "@shared/productivity/tasks";
import {
  buildCreateProjectFromTemplatePayload,
  buildCreateRoutineFromTemplatePayload,
  buildCreateTaskFromTemplatePayload,
} from "@shared/productivity/template-apply";
import {
  type RoutineTemplatePayload,
  type TaskTemplatePayload,
  templateContentSchema,
} from "@shared/productivity/template-content";
import type { Template } from "@shared/productivity/templates";
import { z } from "zod";
import { newId } from "../ids";
import type { Caller } from "../routes";
import { createProject } from "./projects";
import { createRoutine } from "./routines";
import { categories } from "./task-records";
import { createTask } from "./tasks";

interface Application {
  overrides?: Record<string, unknown> | undefined;
  projectId?: string | null | undefined;
  visibility?: SharingVisibility;
  sharedWithUserIds?: string[];
}

const includedOrdersSchema = z.array(z.int()).nullish();

/** Creates what the template contains and returns the ids. */
export function applyTemplate(call: Caller & { body: Application }, { kind, title, payload, lifeContext }: Template) {
  const { overrides, projectId = null, ...sharing } = call.body;

  const addTask = (task: TaskTemplatePayload, project: string | null) => {
    // The template's category may have been deleted, or belong to another user.
    const found = categories.find(call.service, task.category ?? "");
    const category = found?.owner === call.user.id ? found.record.id : null;
    const request = createTaskRequestSchema.parse(
      buildCreateTaskFromTemplatePayload({ ...task, category }, lifeContext, { projectId: project }),
    );
    const subtasks = task.subtasks.map((subtask) => ({ ...subtask, id: newId(), done: false }));
    return createTask({ ...call, body: { ...request, ...sharing } }, { subtasks }).id;
  };
  const addRoutine = (routine: RoutineTemplatePayload) => {
    const request = createRoutineRequestSchema.parse(buildCreateRoutineFromTemplatePayload(routine));
    return createRoutine({ ...call, body: { ...request, ...sharing } }).id;
  };

  const untitled = { taskTitle: title, routineTitle: title, projectTitle: title };
  const content = templateContentSchema.parse({ kind, payload: { ...untitled, ...payload, ...overrides } });
  if (content.kind === "task") {
    return { taskIds: [addTask(content.payload, projectId)] };
  }
  if (content.kind === "routine") {
    return { routineIds: [addRoutine(content.payload)] };
  }
  const included = includedOrdersSchema.parse(overrides?.includedTaskOrders);
  const request = createProjectRequestSchema.parse(buildCreateProjectFromTemplatePayload(content.payload, lifeContext));
  const project = createProject({ ...call, body: { ...request, ...sharing } }).id;
  return {
    projectId: project,
    taskIds: content.payload.taskTemplates
      .filter(({ order }) => included?.includes(order) ?? true)
      .toSorted((one, other) => one.order - other.order)
      .map((task) => addTask(task, project)),
    routineIds: content.payload.routineTemplates.map(addRoutine),
  };
}
