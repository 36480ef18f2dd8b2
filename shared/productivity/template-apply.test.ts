/*
 * Checks how a template and the user's changes to it become requests for new tasks, projects and
 * routines. The cases merge changes into a payload, fill the form with its starting values and
 * then build the requests. They share one task and one project payload, so the tested functions
 * must leave these objects unchanged for the later cases. Reference dates are passed in where the
 * day matters, so the results don't depend on the day of the run.
 */
import { expect, it } from "vitest";
import {
  buildCreateProjectFromTemplatePayload,
  buildCreateRoutineFromTemplatePayload,
  buildCreateTaskFromTemplatePayload,
  createDefaultTemplateCustomization,
  mergeTemplatePayloadWithCustomization,
  type TemplateCustomization,
} from "./template-apply";
import type { ProjectTemplatePayload, TaskTemplatePayload } from "./template-content";

const task: TaskTemplatePayload = {
  taskTitle: "Call",
  taskDescription: "Ask for the price",
  category: "pm",
  priority: "high",
  tags: ["client"],
  subtasks: [{ text: "Find the number", order: 0 }],
  defaultDueOffsetDays: 2,
};

/**
 * The orders 0, 2 and 5 have gaps, so code that mistook them for positions in the list would fail
 * the cases below.
 */
const project: ProjectTemplatePayload = {
  projectTitle: "Launch",
  projectDescription: null,
  projectColor: "#6366f1",
  taskTemplates: [0, 2, 5].map((order) => ({ ...task, order })),
  routineTemplates: [{ routineTitle: "Stand-up", timeOfDay: "evening", steps: [{ text: "Ask round", order: 0 }] }],
};

// Each row holds a customization and the fields that must then differ from the task. A title of
// blanks counts as no title, and the merge doesn't read the general title field, so the second row
// changes nothing. Null and 0 are values of their own: null clears the due offset, and 0 replaces
// the template's 2.
it.each<[TemplateCustomization, Partial<TaskTemplatePayload>]>([
  [{}, {}],
  [{ taskTitle: "   ", title: "Shown" }, {}],
  [{ taskTitle: " Write " }, { taskTitle: "Write" }],
  [
    { taskDescription: null, defaultDueOffsetDays: null },
    { taskDescription: null, defaultDueOffsetDays: null },
  ],
  [
    { defaultDueOffsetDays: 0, priority: "low" },
    { defaultDueOffsetDays: 0, priority: "low" },
  ],
])("customises a task with %o", (customization, changes) => {
  expect(mergeTemplatePayloadWithCustomization("task", task, customization)).toEqual({ ...task, ...changes });
});

// Without a list, or with null, all three tasks stay, while an empty list keeps none. The
// selection [5, 2] gives [2, 5], because the tasks stay in the template's order.
it.each([
  [undefined, [0, 2, 5]],
  [null, [0, 2, 5]],
  [
    [5, 2],
    [2, 5],
  ],
  [[], []],
])("creates the project's tasks %o as %o, and all of its routines", (includedTaskOrders, orders) => {
  const merged = mergeTemplatePayloadWithCustomization("project", project, { includedTaskOrders });
  expect(merged.taskTemplates.map(({ order }) => order)).toEqual(orders);
  expect(merged.routineTemplates).toEqual(project.routineTemplates);
});

it("starts the form for a template with its listed title, or with the one in its content", () => {
  expect(createDefaultTemplateCustomization("task", task, { title: "My call", description: null })).toEqual({
    title: "My call",
    taskTitle: "My call",
    description: "Ask for the price",
    taskDescription: "Ask for the price",
    defaultDueOffsetDays: 2,
    priority: "high",
  });
  expect(createDefaultTemplateCustomization("project", project)).toMatchObject({
    projectTitle: "Launch",
    includedTaskOrders: [0, 2, 5],
  });
});

/**
 * Months count from 0, so this is 12 March 2026. The 16:30 must not show up in the due date, which
 * is two days later at midnight.
 */
const thursday = new Date(2026, 2, 12, 16, 30);
const saturday = new Date(2026, 2, 14);

it("creates a template's task due on its local day, or without a date, description and project", () => {
  const options = { projectId: "11111111-1111-1111-1111-111111111111", referenceDate: thursday };
  expect(buildCreateTaskFromTemplatePayload(task, "personal", options)).toStrictEqual({
    title: "Call",
    lifeContext: "personal",
    description: "Ask for the price",
    categoryId: "pm",
    status: "todo",
    priority: "high",
    tags: ["client"],
    projectId: options.projectId,
    dueDate: new Date(2026, 2, 14).toISOString(),
  });
  // Comparing the keys shows that null fields are left out of the request, not sent as null or
  // undefined.
  const bare = { ...task, taskDescription: null, defaultDueOffsetDays: null };
  expect(Object.keys(buildCreateTaskFromTemplatePayload(bare, "personal", { projectId: null }))).toEqual([
    "title",
    "lifeContext",
    "categoryId",
    "status",
    "priority",
    "tags",
  ]);
});

it("creates a template's project, and its routines with their days and time", () => {
  expect(buildCreateProjectFromTemplatePayload(project, "business")).toEqual({
    title: "Launch",
    description: null,
    color: "#6366f1",
    lifeContext: "business",
  });
  const [routine] = project.routineTemplates.map((payload) =>
    buildCreateRoutineFromTemplatePayload(payload, { referenceDate: thursday }),
  );
  expect(routine).toEqual({
    title: "Stand-up",
    daysOfWeek: [1, 2, 3, 4, 5],
    timeOfDay: "18:00",
    steps: [{ title: "Ask round", order: 0, durationMinutes: 0 }],
  });
  const [payload] = project.routineTemplates;
  expect(payload && buildCreateRoutineFromTemplatePayload(payload, { referenceDate: saturday }).daysOfWeek).toContain(
    6,
  );
});
