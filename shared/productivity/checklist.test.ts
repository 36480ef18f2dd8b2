/*
 * Tests the functions that change a checklist and the one that builds its short preview. `list`
 * turns a word into items, so "AbCde" stands for five items, of which the first and the third are
 * done.
 */
import { expect, it } from "vitest";
import {
  addChecklistItem,
  buildChecklistListPreview,
  EMPTY_CHECKLIST_PREVIEW,
  removeChecklistItem,
  toggleChecklistItem,
  updateChecklistItemText,
} from "./checklist";

/** Each letter is an item. Capitals are completed items. */
const list = (letters: string, orders?: number[]) =>
  [...letters].map((letter, index) => ({
    id: letter.toLowerCase(),
    text: letter,
    done: letter !== letter.toLowerCase(),
    order: orders?.[index] ?? index,
  }));

it("numbers the items of a checklist again after every change", () => {
  // The orders 3 and 7 leave gaps, so the expected 0, 1 and 2 can only come from numbering again.
  const items = list("ab", [3, 7]);
  const added = addChecklistItem(items, "  New  ", () => "n");
  expect(added.map(({ id, text, order }) => [id, text, order])).toEqual([
    ["a", "a", 0],
    ["b", "b", 1],
    ["n", "New", 2],
  ]);
  expect(removeChecklistItem(items, "a")).toEqual(list("b"));
  expect(updateChecklistItemText(items, "a", "  ")).toEqual(list("b"));
  expect(toggleChecklistItem(items, "b").map(({ done, order }) => [done, order])).toEqual([
    [false, 0],
    [true, 1],
  ]);
  // The list passed in must keep its own orders, which shows that the functions work on copies.
  expect(items).toEqual(list("ab", [3, 7]));
});

it("gives back the same list when a blank item is added", () => {
  const items = list("ab");
  expect(addChecklistItem(items, " ")).toBe(items);
});

// One of three is 33.3 and rounds down to 33; one of eight is 12.5 and rounds up to 13.
it.each([
  ["AbCde", "2/5", 40],
  ["Abc", "1/3", 33],
  ["Abcdefgh", "1/8", 13],
])("previews the first open items of %s with %s, %i percent", (letters, progressLabel, progressPercent) => {
  const preview = buildChecklistListPreview(list(letters));
  expect(preview).toMatchObject({ progressLabel, progressPercent, overflowCount: letters.length - 2 });
  expect(preview.visibleItems.map((item) => item.done)).toEqual([false, false]);
});

it("previews open items first, in their order, and shortens long ones", () => {
  // The order puts c (4) before b (9), against their places in the array. The 36 letters of c just
  // fit, while the 40 of b are cut to 35 and an ellipsis.
  const items = list("Abc", [0, 9, 4]).map((item) => ({ ...item, text: item.text.repeat(item.id === "b" ? 40 : 36) }));
  expect(buildChecklistListPreview(items).visibleItems.map((item) => item.text)).toEqual([
    "c".repeat(36),
    `${"b".repeat(35)}…`,
  ]);
  expect(buildChecklistListPreview([])).toBe(EMPTY_CHECKLIST_PREVIEW);
});
