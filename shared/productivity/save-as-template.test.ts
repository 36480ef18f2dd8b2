/*
 * Checks that projects and routines saved as templates get gapless numbers from 0, whatever
 * positions they had.
 */
import { expect, it } from "vitest";
import { projectToTemplatePayload, routineToTemplatePayload } from "./save-as-template";

const ID = "11111111-1111-1111-1111-111111111111";

/**
 * The subtask is done and has an id, which a template has no use for.
 */
const task = (title: string, position: number) => ({
  title,
  position,
  description: null,
  categoryId: ID,
  priority: "high" as const,
  tags: ["a"],
  subtasks: [{ id: ID, text: "Test", done: true, order: 0 }],
});

it("numbers the tasks of a saved project template by their position", () => {
  const project = { title: "Launch", description: null, color: "#112233" };
  // Second and Third share position 1 and keep the order in which they were passed.
  const { taskTemplates } = projectToTemplatePayload(project, [task("First", 5), task("Second", 1), task("Third", 1)]);
  expect(taskTemplates.map(({ taskTitle, order }) => [taskTitle, order])).toEqual([
    ["Second", 0],
    ["Third", 1],
    ["First", 2],
  ]);
  expect(taskTemplates[0]).toMatchObject({ category: ID, subtasks: [{ text: "Test", order: 0 }] });
});

it("numbers a routine's steps from 0 when it is saved as a template", () => {
  const steps = [
    { id: ID, title: "Last", durationMinutes: 5, order: 3 },
    { id: ID, title: "First", durationMinutes: 5, order: -1 },
  ];
  // Also proves that ids and durations are dropped, because the comparison would fail on extra
  // fields.
  expect(routineToTemplatePayload({ title: "Start", timeOfDay: "07:30", steps }).steps).toEqual([
    { text: "First", order: 0 },
    { text: "Last", order: 1 },
  ]);
});
