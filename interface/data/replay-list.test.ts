import { expect, it } from "vitest";
import { replayListEdit } from "./replay-list";

const list = (text: string) => text.split(" ").filter(Boolean);

it.each([
  ["an item added by each", "a b", "a b own", "a b theirs", "a b theirs own"],
  ["an item removed by each", "a b c", "b c", "a b", "b"],
  ["an item that both have added", "a", "a both", "a both", "a both"],
  ["a new order and an item of theirs", "a b c", "c a b", "a theirs b c", "c a theirs b"],
  ["their new order and an own item", "a b c", "a own b c", "c b a", "c own b a"],
  ["the only item replaced", "a", "own", "theirs", "theirs own"],
])("keeps %s", (_, seen, edited, stored, expected) => {
  expect(replayListEdit(list(seen), list(edited), list(stored))).toEqual(list(expected));
});

it("changes only the fields of an item that the user has changed, and brings back none that others removed", () => {
  const item = (id: string) => ({ id, text: id, done: false });
  const [a, b, c] = [item("a"), item("b"), item("c")];
  const ticked = { ...a, done: true };
  expect(replayListEdit([a, b, c], [ticked, { ...b, done: true }, c], [{ ...a, text: "Theirs" }, c])).toEqual([
    { ...ticked, text: "Theirs" },
    c,
  ]);
});
