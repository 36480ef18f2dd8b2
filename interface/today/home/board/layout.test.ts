/*
 * Tests how stored layouts are read and how the layout functions move widgets. Stored input goes
 * through `parseLayoutPrefs` as text, including broken text and older versions. Results are
 * compared as short strings of type, position and size, so a failure shows the whole board at a
 * glance.
 */
import { expect, it } from "vitest";
import { applyWidthPreset, compactLayoutVertical, type DashboardLayout, nudgeLayoutItem } from "./layout";
import { parseLayoutPrefs } from "./stored-layout";

/**
 * Writes an item as "type x,y WxH", for example "upcoming 12,3 12x6".
 */
const told = (layout: DashboardLayout) => layout.map(({ type, x, y, w, h }) => `${type} ${x},${y} ${w}x${h}`);
const read = (stored: unknown) => parseLayoutPrefs(JSON.stringify(stored));
/**
 * `x` is unknown so that a test can store a wrong type, such as the string "12".
 */
const item = (type: string, x: unknown, y: number, w: number, h: number) => ({ instanceId: type, type, x, y, w, h });

/**
 * The widgets fill the first free places: `personal_today` starts at row 9, where `upcoming` ends
 * (3 + 6), and `teams_preview` at row 15, where the tasks end (3 + 12).
 */
const DEFAULT = [
  "planning_prompt 0,0 24x3",
  "tasks_overview 0,3 12x12",
  "upcoming 12,3 12x6",
  "personal_today 12,9 12x8",
  "teams_preview 0,15 12x6",
];

it.each([
  null,
  "",
  "{",
  "null",
  '{"hidden":[]}',
  '{"version":6,"hidden":"x","layout":[]}',
  '{"version":6,"layout":[null]}',
])("reads %j as the default board", (text) => expect(told(parseLayoutPrefs(text).layout)).toEqual(DEFAULT));

it("repairs a damaged layout of the home board", () => {
  // A valid pin has an id of its own and a project in its config. The pin without them in the list
  // below is dropped.
  const pin = { ...item("project_pin", 0, 20, 12, 6), instanceId: "project_pin:1", config: { projectId: "p" } };
  const { hidden, layout } = read({
    version: 6,
    hidden: ["habits_today", "weather"],
    layout: [
      item("tasks_overview", 10, -3, 30, 7.6),
      item("tasks_overview", 0, 9, 12, 12),
      item("upcoming", "12", 0, 12, 6),
      item("constructor", 0, 0, 12, 6),
      item("project_pin", 0, 0, 12, 6),
      pin,
      pin,
    ],
  });
  // The first tasks item is kept with its values corrected: width 30 becomes 24, which leaves only
  // column 0, row -3 becomes 0, and height 7.6 becomes 8. Its duplicate, the text position, the
  // inherited name "constructor" and the second copy of the pin are gone, as is the unknown
  // "weather".
  expect([hidden, told(layout)]).toEqual([["habits_today"], ["tasks_overview 0,0 24x8", "project_pin 0,20 12x6"]]);
  // `JSON.parse` reads 1e999 as Infinity. The item is dropped, and the board stays empty instead
  // of falling back to the default one.
  expect(parseLayoutPrefs('{"version":6,"layout":[{"type":"upcoming","x":0,"y":1e999,"w":12,"h":6}]}').layout).toEqual(
    [],
  );
});

it.each([
  [4, 8],
  [5, 12],
  [6, 8],
])("gives the tasks of a version %i starter board %i rows", (version, rows) => {
  // The same starter board for the three versions. Version 4 items have a single `id` in place of
  // `instanceId` and `type`.
  const layout = [
    item("planning_prompt", 0, 0, 24, 3),
    item("tasks_overview", 0, 4, 12, 8),
    item("upcoming", 12, 4, 12, 6),
    item("personal_today", 12, 8, 12, 8),
  ].map(({ instanceId, type, ...rect }) => (version === 4 ? { id: type, ...rect } : { instanceId, type, ...rect }));
  // Index 1 is the tasks widget. Only version 5 raises its 8 rows to 12.
  expect(read({ version, layout }).layout[1]?.h).toBe(rows);
});

it("places the widgets of a board that was only an order", () => {
  const { hidden, layout } = read({
    version: 3,
    order: ["planning_prompt", "tasks_overview", "upcoming", "personal_today"],
    sizes: { tasks_overview: { rows: 2 }, upcoming: { cols: 2 } },
  });
  // `teams_preview` is added to the default hidden ones because the stored order doesn't have it.
  expect(hidden.join()).toBe(
    "habits_today,goals_progress,routines_today,insights_snapshot,quick_actions,teams_preview",
  );
  // `upcoming` needs the full width, so it goes below the tasks, at 3 + 16 = 19. `personal_today`
  // comes later in the order but still fits in the gap beside the tasks, at row 3.
  expect(told(layout)).toEqual([
    "planning_prompt 0,0 14x3",
    "tasks_overview 0,3 12x16",
    "upcoming 0,19 24x6",
    "personal_today 12,3 12x8",
  ]);
});

it("moves other widgets out of the way of a moved one", () => {
  const { layout } = read({ version: 6, layout: [item("upcoming", 12, 0, 12, 6), item("habits_today", 12, 6, 12, 6)] });
  const nudged = nudgeLayoutItem(layout, "habits_today", "ArrowUp", false);
  // The moved widget takes rows 5 to 10, which overlaps `upcoming`, so that one goes to row 11.
  // Compacting then closes the gap at the top and keeps the new order.
  expect(told(nudged)).toEqual(["upcoming 12,11 12x6", "habits_today 12,5 12x6"]);
  expect(told(compactLayoutVertical(nudged))).toEqual(["upcoming 12,6 12x6", "habits_today 12,0 12x6"]);
  // Column 13 would be too far right for 12 columns, so it is clamped back to 12 and nothing
  // changes.
  expect(nudgeLayoutItem(layout, "upcoming", "ArrowRight", false)).toEqual(layout);
  // At full width `upcoming` moves to column 0 and keeps row 3. The tasks go below it to row 9,
  // which pushes the teams to 21, while `personal_today` already starts at 9 and stays.
  expect(told(applyWidthPreset(parseLayoutPrefs(null).layout, "upcoming", 24))).toEqual([
    "planning_prompt 0,0 24x3",
    "tasks_overview 0,9 12x12",
    "upcoming 0,3 24x6",
    "personal_today 12,9 12x8",
    "teams_preview 0,21 12x6",
  ]);
});
