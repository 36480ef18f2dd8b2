import { describe, expect, it } from "vitest";
import { localIso, makeTask } from "../../../testing/tasks";
import { computeBarPosition } from "../geometry";
import { buildScaleMarks, buildTimelineRange, dayAtRatio } from "./range";
import { buildRows, datesAfterDrag, layoutTimelineRow } from "./rows";

// In Europe the clocks change on 29 March.
const march = (day: number, time = "15:00") => localIso(`2026-03-${String(day).padStart(2, "0")} ${time}`);
const range = buildTimelineRange("week", 0, new Date(march(23)));
const dated = (start: number | null, due: number | null, title = "") =>
  makeTask({ title, startDate: start ? march(start) : null, dueDate: due ? march(due) : null });

describe("the days shown", () => {
  it.each([
    ["week", 0, "Mar 20 – Apr 2", "Mar 20, Mar 23, Mar 30"],
    ["week", -1, "Mar 13 – Mar 26", "Mar 13, Mar 16, Mar 23"],
    ["quarter", 0, "Mar 9 – Jun 7", "Mar, Apr, May, Jun"],
  ] as const)("by %s, %i steps on, are %s", (zoom, shift, label, marks) => {
    const shown = buildTimelineRange(zoom, shift, new Date(march(23)));
    expect(shown.label).toBe(label);
    expect(buildScaleMarks(shown, zoom).map((mark) => mark.label)).toEqual(marks.split(", "));
  });

  it("leave out the first label if the second one is too close", () => {
    expect(buildScaleMarks(buildTimelineRange("week", 0, new Date(march(24))), "week")[0]?.index).toBe(2);
  });

  it.each([
    [-0.4, "2026-03-20"],
    [10.9 / 14, "2026-03-30"],
    [1, "2026-04-02"],
  ])("have at %f of their width the noon of %s", (ratio, day) => {
    expect(dayAtRatio(range, ratio)).toBe(localIso(`${day} 12:00`));
  });
});

describe("a task's row", () => {
  it.each([
    [null, 31, { kind: "bar", startIndex: 11, endIndex: 11, visible: true }],
    [22, null, { kind: "bar", startIndex: 2, endIndex: 2 }],
    [22, 22, { kind: "milestone", startIndex: 2 }],
    [25, 22, { kind: "milestone", startIndex: 2, endIndex: 2 }],
    [10, 20, { startIndex: -10, endIndex: 0, visible: true }],
    [10, 19, { visible: false }],
  ])("from %s to %s is %j", (start, due, row) => {
    expect(layoutTimelineRow(dated(start, due), range)).toMatchObject(row);
  });

  it("is sorted by its first day, then by its title", () => {
    const tasks = [dated(null, 22, "Zoo"), dated(null, null), dated(22, 30, "apple"), dated(21, 31, "first")];
    expect(buildRows(tasks, range).map((row) => row.task.title)).toEqual(["first", "apple", "Zoo"]);
  });

  it.each([
    [-5, -2, "0%", "10%"],
    [-5, 1, "0%", "20%"],
    [2, 4, "20%", "30%"],
    [12, 15, "90%", "10%"],
  ])("has a bar over the days %i to %i of ten at %s, %s wide", (start, end, left, width) => {
    expect(computeBarPosition(start, end, 10)).toEqual({ left, width });
  });

  it.each([
    [null, 28, "move", 2, 30, 30],
    [20, 22, "move", -3, 17, 19],
    [20, 22, "start", 1, 21, 22],
    [20, 22, "start", 5, 22, 22],
    [20, 22, "end", -5, 20, 20],
    [20, null, "end", 10, 20, 30],
  ] as const)("from %s to %s, dragged (%s) by %i days, runs from %i to %i", (start, due, mode, days, from, to) => {
    expect(datesAfterDrag(dated(start, due), mode, days)).toEqual({ startDate: march(from), dueDate: march(to) });
  });
});
