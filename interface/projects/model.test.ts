import { expect, it } from "vitest";
import { aProject } from "../testing/projects";
import { localIso, makeTask } from "../testing/tasks";
import { deriveProject, filterProjectsBySearch, formatNextDue, projectTookDays } from "./model";

const now = new Date(localIso("2026-03-12 09:00"));

it.each([
  ["2026-03-12 23:00", "Today"],
  ["2026-03-13", "Tomorrow"],
  ["2026-03-11 23:59", "Yesterday"],
  ["2026-03-09", "Mon"],
  ["2026-03-18", "Wed"],
  ["2026-03-19", "Mar 19"],
])("%s is due %s", (due, label) => expect(formatNextDue(localIso(due), now)).toBe(label));

it("lists a project's next tasks by due date, then by priority", () => {
  const due = (title: string, day: string, fields = {}) => makeTask({ title, dueDate: localIso(day), ...fields });
  const tasks = [
    makeTask({ title: "undated", priority: "urgent" }),
    due("later", "2026-03-24"),
    due("second", "2026-03-12", { position: 2 }),
    due("first", "2026-03-12", { position: 1 }),
    due("urgent", "2026-03-12", { priority: "urgent", position: 3 }),
    due("overdue", "2026-03-10", { priority: "low" }),
    due("done", "2026-04-01", { status: "done", startDate: localIso("2026-03-02") }),
  ];
  const { nextUp, ...figures } = deriveProject(tasks, now);
  expect(nextUp.map(({ title }) => title)).toEqual(["overdue", "urgent", "first", "second", "later"]);
  expect(figures).toMatchObject({
    openCount: 6,
    progress: 14,
    overdueCount: 1,
    dateRangeLabel: "Mar 2 – Apr 1",
    lastDueLabel: "Mar 24",
    daysLeftLabel: "12 days left",
  });
  expect(deriveProject(tasks.slice(-2), now)).toMatchObject({ daysLeftLabel: "2 days over", daysLeftTone: "danger" });
  expect(deriveProject([], now)).toMatchObject({ progress: 0, dateRangeLabel: "", daysLeftLabel: "" });
});

it("counts the days from a project's first task to its completion, and never less than none", () => {
  const tasks = [
    makeTask({ createdAt: localIso("2026-03-05") }),
    makeTask({ createdAt: localIso("2026-03-01 23:00") }),
  ];
  expect(["2026-03-10", "2026-02-01"].map((day) => projectTookDays(tasks, localIso(day)))).toEqual([9, 0]);
});

it("searches titles and descriptions, and lists by position", () => {
  const projects = [
    aProject("Garden", { position: 3 }),
    aProject("Shed", { description: "In the garden" }),
    aProject("Tax"),
  ];
  expect(filterProjectsBySearch(projects, " GARDEN ").map(({ title }) => title)).toEqual(["Shed", "Garden"]);
});
