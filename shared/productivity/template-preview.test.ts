/*
 * Checks the sections and short labels that describe a template before it is applied. Two
 * contrasting tasks, a routine and a project that combines them cover both the filled and the
 * empty form of the optional parts. The strict comparisons also fail if an absent part is present
 * as undefined.
 */
import { expect, it } from "vitest";
import type { ProjectTemplatePayload, RoutineTemplatePayload, TaskTemplatePayload } from "./template-content";
import { buildTemplatePreviewSections, getTemplateStatLabels } from "./template-preview";

/**
 * Has a description, a subtask and an offset of 0, but no category or tags, so those two details
 * must be missing from its preview.
 */
const task: TaskTemplatePayload = {
  taskTitle: "Build",
  taskDescription: "Now",
  category: null,
  priority: "medium",
  tags: [],
  subtasks: [{ text: "Test", order: 0 }],
  defaultDueOffsetDays: 0,
};
/**
 * The counterpart of the first task: category, tags and a due date tomorrow, but no description or
 * subtasks.
 */
const told: TaskTemplatePayload = {
  ...task,
  taskTitle: "Tell",
  taskDescription: null,
  category: "growth",
  tags: ["a", "b"],
  subtasks: [],
  defaultDueOffsetDays: 1,
};
const routine: RoutineTemplatePayload = {
  routineTitle: "Stand-up",
  timeOfDay: "07:30",
  steps: [{ text: "Ask", order: 0 }],
};
/**
 * The tasks stand in the order 4, 1 on purpose, so the preview has to sort them.
 */
const project: ProjectTemplatePayload = {
  projectTitle: "Launch",
  projectDescription: null,
  projectColor: "#6366f1",
  taskTemplates: [
    { ...told, order: 4 },
    { ...task, order: 1 },
  ],
  routineTemplates: [routine],
};

it("lays out what a project template creates", () => {
  // Task ids contain the order number, 1 and 4, while ids of subtasks, routines and steps contain
  // the position in their list. The project has no description, so its item has no subtitle.
  expect(buildTemplatePreviewSections("project", project)).toStrictEqual([
    { id: "project", title: "Project", items: [{ id: "preview-project", title: "Launch" }] },
    {
      id: "project-tasks",
      title: "Tasks in this project",
      items: [
        {
          id: "preview-task-1-task",
          title: "Build",
          subtitle: "Now",
          details: [
            { label: "Priority", value: "Medium" },
            { label: "Due", value: "Today" },
          ],
          childrenLabel: "Sub tasks (1)",
          children: [{ id: "preview-task-1-subtask-0", title: "Test" }],
        },
        {
          id: "preview-task-4-task",
          title: "Tell",
          details: [
            { label: "Category", value: "Personal Growth" },
            { label: "Priority", value: "Medium" },
            { label: "Due", value: "In 1 day" },
            { label: "Tags", value: "a, b" },
          ],
        },
      ],
    },
    {
      id: "project-routines",
      title: "Routines",
      items: [
        {
          id: "preview-routine-0",
          title: "Stand-up",
          details: [{ label: "Time", value: "7:30 AM" }],
          childrenLabel: "Steps (1)",
          children: [{ id: "preview-routine-0-step-0", title: "Ask" }],
        },
      ],
    },
  ]);
});

it("previews a routine template without steps", () => {
  // "evening" is shown as a word and not as the clock time 18:00. Without steps, a routine keeps
  // an empty list of children but loses the label above it.
  const empty = { ...routine, timeOfDay: "evening", steps: [] };
  expect(buildTemplatePreviewSections("routine", empty)).toStrictEqual([
    {
      id: "routine",
      title: "Routine",
      items: [
        { id: "preview-routine", title: "Stand-up", details: [{ label: "Time", value: "Evening" }], children: [] },
      ],
    },
  ]);
  // A routine reports its 0 steps, whereas a task doesn't mention subtasks that it doesn't have.
  expect(getTemplateStatLabels("routine", empty)).toEqual(["Evening", "0 steps"]);
  expect(getTemplateStatLabels("task", told)).toEqual(["1 task"]);
  expect(getTemplateStatLabels("task", task)).toEqual(["1 task", "1 sub task"]);
  expect(getTemplateStatLabels("project", project)).toEqual(["2 tasks", "1 routine"]);
});
