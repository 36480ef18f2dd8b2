import { expect, it } from "vitest";
import { placeDatePickerPanel } from "./position";

it.each([
  ["below where it fits", 100, 100, 900, { left: 100, top: 132, maxHeight: 460 }],
  ["after a field with too little room below", 100, 260, 900, { left: 264, top: 144, maxHeight: 448 }],
  ["before one at the window's end", 620, 260, 900, { left: 352, top: 144 }],
  ["below, to be scrolled, with no room at its sides", 200, 260, 560, { left: 200, top: 292, maxHeight: 300 }],
])("stands %s", (_, left, top, windowWidth, expected) => {
  const field = { left, right: left + 160, width: 160, top, bottom: top + 28 };
  expect(placeDatePickerPanel(field, windowWidth, 600)).toMatchObject(expected);
});
