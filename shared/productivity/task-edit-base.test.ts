import { expect, it } from "vitest";
import { BASE_FIELDS, withTaskEditBase } from "./task-edit-base";
import { taskEditBaseSchema, type UpdateTaskRequest } from "./tasks";

const seen = { title: "Old", status: "done", dueDate: "2026-03-12T08:00:00.0Z", categoryId: null } as const;

it.each<[UpdateTaskRequest, UpdateTaskRequest["expected"]]>([
  [{ title: "Old", position: 3 }, undefined],
  [{ title: "New", status: "done" }, { title: "Old" }],
  [{ dueDate: null, status: undefined }, { dueDate: "2026-03-12T08:00:00.0Z" }],
  [{ categoryId: "11111111-1111-1111-1111-111111111111" }, { categoryId: null }],
  [{ title: "New", expected: { title: "Older" } }, { title: "Older" }],
])("sends the change %o with the old values that it expects: %o", (patch, expected) => {
  expect(withTaskEditBase(seen, patch)).toEqual({ ...patch, expected });
});

it("sends the old value of every field that the service compares", () => {
  expect(BASE_FIELDS).toEqual(taskEditBaseSchema.keyof().options);
});

it("sends no old values for a task that the user hasn't seen", () => {
  const patch = { title: "New" };
  expect(withTaskEditBase(undefined, patch)).toBe(patch);
});
