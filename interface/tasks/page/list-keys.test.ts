// @vitest-environment jsdom
import { expect, it } from "vitest";
import { resolveTasksSurfaceDelete } from "./bulk/delete-shortcut";
import { resolveFocusTarget, resolveTaskListKeyAction } from "./list-keys";

it.each([
  [{ key: "j" }, "next"],
  [{ key: "ArrowUp" }, "prev"],
  [{ key: "J" }, null],
  [{ key: "#", shiftKey: true }, "delete"],
  [{ key: "ArrowDown", shiftKey: true }, null],
  [{ key: "d", ctrlKey: true }, null],
  [{ key: "constructor" }, null],
])("%o means %s", (press, action) => {
  expect(resolveTaskListKeyAction(new KeyboardEvent("keydown", press))).toBe(action);
});

it.each([
  [null, -1, "a"],
  ["gone", 1, "a"],
  ["a", 1, "b"],
  ["a", -1, null],
  ["b", 1, null],
] as const)("from %s a step of %i leads to %s", (current, step, target) => {
  expect(resolveFocusTarget(["a", "b"], current, step)).toBe(target);
});

it.each([
  [["a", "b"], "b", "bulk"],
  [["a", "b"], null, "bulk"],
  [["a", "b"], "c", "focused"],
  [[], "c", "focused"],
  [[], null, null],
])("with %j selected and %s focused, Delete is for %s", (selected, focused, owner) => {
  expect(resolveTasksSurfaceDelete(new Set(selected), focused)).toBe(owner);
});
