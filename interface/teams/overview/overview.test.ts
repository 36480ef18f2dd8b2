import type { Task } from "@shared/productivity/tasks";
import { expect, it } from "vitest";
import { makeTask } from "../../testing/tasks";
import { aMember } from "../../testing/teams";
import { buildTeamOverviewActivity, parseTeamOverviewActivitySegments } from "./activity";
import { formatNextDueLabel, formatTeamOverviewSubtitle, selectUpNextTasks } from "./summary";

const NOW = new Date(2026, 2, 10, 23, 30);
const march = (day: number) => new Date(2026, 2, day).toISOString();
const task = (title: string, more: Partial<Task> = {}): Task => makeTask({ title, ...more });

it.each([
  [" Five docks ", 5, "Five docks. 5 members, 0 online now."],
  ["Ride on!", 1, "Ride on! 1 member, 0 online now."],
  [null, 0, "0 members, 0 online now."],
])("the description %j of a team of %i reads %j", (description, count, subtitle) =>
  expect(formatTeamOverviewSubtitle(description, count, 0)).toBe(subtitle),
);

it.each([
  [[9], null],
  [[9, 10, 12], "Today"],
  [[13, 11], "Tomorrow"],
  [[13], "In 3 days"],
])("tasks due on March %j are next due %j on the 10th", (days, label) => {
  const tasks = [
    task("Done", { status: "done", dueDate: march(10) }),
    ...days.map((day) => task("Open", { dueDate: march(day) })),
  ];
  expect(formatNextDueLabel(tasks, NOW)).toBe(label);
});

it("puts five open tasks up next: by date, then priority, then title", () => {
  const tasks = [
    task("Undated, low", { priority: "low" }),
    task("Undated, urgent", { priority: "urgent" }),
    task("B", { dueDate: march(12) }),
    task("A", { dueDate: march(12) }),
    task("High", { dueDate: march(12), priority: "high" }),
    task("Overdue", { dueDate: march(2), priority: "low" }),
    task("Done", { dueDate: march(1), status: "done" }),
  ];
  expect(selectUpNextTasks(tasks).map(({ title }) => title)).toEqual(["Overdue", "High", "A", "B", "Undated, urgent"]);
});

it("lists the six latest events, with at most four completed tasks", () => {
  const tasks = [5, 6, 7, 8, 9].map((day) =>
    task(`Dock ${day}`, { status: "done", completedByUserId: "priya", completedAt: march(day) }),
  );
  const members = [aMember("priya", { joinedAt: march(1) }), aMember("gone", { joinedAt: march(7), user: undefined })];
  const channels = [{ id: "c", name: "launch-plan", createdAt: march(2) }];
  const sentences = buildTeamOverviewActivity({ members, channels, tasks }).map(({ text }) => text);
  expect(sentences.map((text) => text.replace(/^.*priya closed /, ""))).toEqual([
    "“Dock 9”",
    "“Dock 8”",
    "“Dock 7”",
    "Member joined the team",
    "“Dock 6”",
    "Channel #launch-plan was created",
  ]);
  const mentions = parseTeamOverviewActivitySegments("#a and #b-2, not # c").filter(({ isMention }) => isMention);
  expect(mentions.map(({ text }) => text)).toEqual(["#a", "#b-2"]);
});
