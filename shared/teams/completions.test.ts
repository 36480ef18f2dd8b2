import { expect, it } from "vitest";
import { formatTaskCompletionMeta, listRecentTeamCompletions } from "./completions";

const done = { status: "done", completedByUserId: "u", completedAt: "2025-03-05T12:00:00Z" } as const;

it("tells who completed a task", () => {
  expect(formatTaskCompletionMeta(done, "Ada")).toMatch(/^Completed by Ada · .*2025/);
  expect(formatTaskCompletionMeta({ ...done, completedAt: null })).toBe("Completed by Someone");
  expect(formatTaskCompletionMeta({ ...done, completedByUserId: null }, "Ada")).toBeNull();
});

it("lists the six newest completions", () => {
  const tasks = Array.from({ length: 7 }, (_, day) => ({
    ...done,
    id: `${day}`,
    title: `Task ${day}`,
    completedAt: `2025-03-0${day + 1}T12:00:00Z`,
  }));
  const listed = listRecentTeamCompletions([...tasks, { ...done, id: "x", title: "Open", completedAt: null }], []);
  expect(listed.map((entry) => entry.taskId)).toEqual(["6", "5", "4", "3", "2", "1"]);
  expect(listed[0]).toMatchObject({ id: "completion-6", completerName: "Member" });
});
