/*
 * Checks both directions of a template's content: writing it in the service's form and reading it
 * with gaps filled in. Writing drops fields that the service's form doesn't have but passes on
 * lists it can't read, while reading replaces whatever doesn't fit with a default. The last case
 * covers whole requests for new templates, which are refused if their payload isn't an object.
 */
import { expect, it } from "vitest";
import {
  serializeNewTemplateForApi,
  serializeTemplatePayloadForApi,
  type TemplateContent,
  templateContentSchema,
} from "./template-content";

/**
 * Has the form of a real id, so it is sent. Keys such as "pm" are not ids and are left out.
 */
const CATEGORY = "11111111-1111-1111-1111-111111111111";

/**
 * These three objects are the smallest expected results, with the defaults that the serializers
 * add.
 */
const task = { taskTitle: "Call", priority: "medium", tags: [], subtasks: [] };
const routine = { routineTitle: "Start", timeOfDay: "09:00", steps: [] };
const project = { projectTitle: "Launch", projectColor: "#6366f1", taskTemplates: [], routineTemplates: [] };

// The rows hold a kind, the payload given and the payload sent. An empty description and an offset
// of 0 survive, because only null and missing values are left out. The time "constructor" must
// give 09:00, which a lookup in a plain object would break by finding the inherited property. In a
// project, a task keeps only its title, order, priority and a valid category id, so the
// description "Now" disappears.
it.each<[TemplateContent["kind"], object, object]>([
  ["task", { taskTitle: "Call", category: "pm", taskDescription: null, shade: "blue" }, task],
  ["task", { taskTitle: "Call", category: "" }, task],
  [
    "task",
    { ...task, category: CATEGORY, taskDescription: "", defaultDueOffsetDays: 0 },
    { ...task, category: CATEGORY, taskDescription: "", defaultDueOffsetDays: 0 },
  ],
  ["routine", { routineTitle: "Start", timeOfDay: "morning" }, { ...routine, timeOfDay: "07:00" }],
  ["routine", { routineTitle: "Start", timeOfDay: "evening" }, { ...routine, timeOfDay: "18:00" }],
  ["routine", { routineTitle: "Start", timeOfDay: "07:30" }, { ...routine, timeOfDay: "07:30" }],
  ["routine", { routineTitle: "Start", timeOfDay: "constructor" }, routine],
  ["project", { projectTitle: "Launch", projectColor: "red" }, project],
  ["project", { projectTitle: "Launch", projectColor: "#ABCDEF" }, { ...project, projectColor: "#ABCDEF" }],
  [
    "project",
    {
      projectTitle: "Launch",
      projectDescription: "Soon",
      taskTemplates: [{ ...task, category: "prod", order: 3, taskDescription: "Now" }],
      routineTemplates: [{ routineTitle: "Start", timeOfDay: "anytime" }],
    },
    {
      ...project,
      projectDescription: "Soon",
      taskTemplates: [{ taskTitle: "Call", priority: "medium", order: 3 }],
      routineTemplates: [routine],
    },
  ],
])("sends a %s's payload %o in the service's form", (kind, payload, sent) => {
  expect(serializeTemplatePayloadForApi(kind, { ...payload })).toStrictEqual(sent);
});

it("sends template content that the client can't read to the service instead of dropping it", () => {
  // The unreadable value must arrive unchanged, so that the service can refuse it; an empty list
  // would hide the mistake.
  expect(serializeTemplatePayloadForApi("project", { taskTemplates: "none" }).taskTemplates).toBe("none");
});

it("reads the payload of a template that doesn't fit its kind", () => {
  // The 7 is not a task, so the whole list becomes empty, and taskTitle is removed because
  // projects don't have that field.
  expect(templateContentSchema.parse({ kind: "project", payload: { taskTitle: "Call", taskTemplates: [7] } })).toEqual({
    kind: "project",
    payload: { ...project, projectTitle: "", projectDescription: null },
  });
  expect(templateContentSchema.parse({ kind: "routine", payload: {} }).payload).toMatchObject({ steps: [] });
});

it("treats a new template of an unknown kind as a project, and refuses one without content", () => {
  // The missing kind is used only to choose the serializer and isn't added to the result.
  expect(serializeNewTemplateForApi({ title: "Launch", payload: { projectTitle: "Launch" } })).toEqual({
    title: "Launch",
    payload: project,
  });
  expect(() => serializeNewTemplateForApi({ kind: "task", payload: "Call" })).toThrow();
});
