// @vitest-environment jsdom
import { act, cleanup, renderHook } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { useListSelection } from "./selection";

afterEach(cleanup);

const PLAIN = { ctrlKey: false, metaKey: false, shiftKey: false };
const SHIFT = { ...PLAIN, shiftKey: true };

function select(options: Partial<Parameters<typeof useListSelection>[0]> = {}) {
  const hook = renderHook((props) => useListSelection(props), {
    initialProps: { orderedIds: [..."abcdefg"], ...options },
  });
  const selection = () => hook.result.current;
  return {
    selection,
    ids: () => selection().selectedArray.join(""),
    click: (id: string, keys = PLAIN) => act(() => selection().handlePointerSelect(id, keys)),
    list: (ids: string) => hook.rerender({ ...options, orderedIds: [...ids] }),
  };
}

it("adds all rows from the last click to the selection with Shift, in either direction", () => {
  const { ids, click } = select();
  click("g");
  click("e");
  click("b", SHIFT);
  expect(ids()).toBe("gedcb");
  click("g", SHIFT);
  expect(ids()).toBe("gedcbf");
  click("d");
  expect(ids()).toBe("gecbf");
});

it("removes deleted rows from the selection, also as the start of a range", () => {
  const { selection, ids, click, list } = select();
  click("a");
  click("b");
  list("acdefg");
  click("d", SHIFT);
  expect(ids()).toBe("ad");
  list("ad");
  expect([selection().allSelected, selection().someSelected]).toEqual([true, false]);
  list("");
  expect([selection().allSelected, selection().isSelectionActive]).toEqual([false, false]);
});

it("selects no more rows than allowed, and keeps those of other pages", () => {
  const { ids, click, list } = select({ maxSelect: 3, retainUnlistedIds: true });
  click("c");
  click("f", SHIFT);
  expect(ids()).toBe("cde");
  list("xyz");
  expect(ids()).toBe("cde");
});

it("starts no range at a row that an action has deselected", () => {
  const { selection, ids, click } = select();
  click("a");
  const done = selection().selectedIds;
  act(() => selection().deselect(done));
  click("d", SHIFT);
  expect(ids()).toBe("d");
});

it("takes several clicks before the next rendering", () => {
  const { selection, ids } = select();
  act(() => {
    selection().handleCheckboxToggle("a");
    selection().handleCheckboxToggle("b");
  });
  expect(ids()).toBe("ab");
});
