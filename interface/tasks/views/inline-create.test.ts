import { expect, it } from "vitest";
import { buildInlineCreateValues } from "./inline-create";

const now = new Date(2026, 2, 4, 10);

it.each([
  [
    "date",
    "today",
    "Call tomorrow at 5pm",
    { title: "Call", dueDate: "2026-03-05", dueTime: "17:00", showDueTime: true },
  ],
  ["date", "today", "tomorrow", { title: "tomorrow", dueDate: "2026-03-04", reminderMinutesBefore: null }],
  ["date", "later", "Call", { dueDate: "2026-03-11" }],
  ["date", "anytime", "Call", { dueDate: "" }],
  ["priority", "urgent", "Call today", { priority: "urgent", showDueTime: false, reminderMinutesBefore: 1440 }],
] as const)("by %s, in %s, %s", (groupBy, key, title, values) => {
  expect(buildInlineCreateValues(groupBy, key, title, now)).toMatchObject(values);
});
