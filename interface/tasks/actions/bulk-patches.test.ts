import { expect, it } from "vitest";
import { dayFromKey, dayKeyFromDate } from "../../kit/dates/days";
import { localIso, makeTask } from "../../testing/tasks";
import { bulkCategoryPatch, bulkDuePatch, bulkDuePresetDay } from "./bulk-patches";

it.each([
  ["a Monday", "2026-03-02", "2026-03-09"],
  ["a Saturday", "2026-03-07", "2026-03-09"],
  ["a Sunday", "2026-03-08", "2026-03-09"],
])("next week, seen from %s, is the next Monday", (_, today, monday) => {
  expect(dayKeyFromDate(bulkDuePresetDay("nextWeek", new Date(localIso(`${today} 15:00`))))).toBe(monday);
});

it.each([
  ["keeps its time", localIso("2026-03-01 14:30"), { dueDate: localIso("2026-03-05 14:30") }],
  ["is due at the day's end without a date before", null, { dueDate: localIso("2026-03-05 23:59") }],
  ["is left alone when it is there already", localIso("2026-03-05 14:30"), null],
])("a task moved to a day %s", (_, dueDate, patch) => {
  expect(bulkDuePatch(dayFromKey("2026-03-05"), "").patch(makeTask({ dueDate }))).toEqual(patch);
});

it("doesn't change tasks without a category when it removes categories", () => {
  expect(bulkCategoryPatch(null).patch(makeTask())).toBeNull();
});
