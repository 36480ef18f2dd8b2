// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { LibraryGridRow, LibraryRowPrimaryCell } from "../library/library-row";
import { RowMenu } from "../menus/row-menu";
import { RdPropSelect } from "./rd-prop-select";
import { RdRow } from "./rd-row";
import { skeletonTitleWidth } from "./row-skeletons";

beforeEach(() => {
  document.documentElement.dataset.animationsEnabled = "false";
});
afterEach(cleanup);

const edit = vi.fn();
const menu = [{ id: "edit", label: "Edit", onSelect: edit }];

it.each([
  ["a row", (onOpen?: () => void) => <RdRow title="Read" onOpen={onOpen} trailing={<RowMenu items={menu} />} />],
  [
    "a row of a table",
    (onOpen?: () => void) => (
      <LibraryGridRow columns="1fr 28px" onOpen={onOpen} menuItems={menu}>
        <LibraryRowPrimaryCell title="Read" sub="Weekdays" />
        <RowMenu items={menu} />
      </LibraryGridRow>
    ),
  ],
])("%s opens once, and never for what stands in it", (_, draw) => {
  const open = vi.fn();
  edit.mockClear();
  render(draw(open));
  fireEvent.click(screen.getByText("Read"));
  fireEvent.click(screen.getByRole("button", { name: "Read" }));
  expect(open).toHaveBeenCalledTimes(2);
  fireEvent.click(screen.getByRole("button", { name: "More actions" }));
  fireEvent.click(screen.getByRole("menuitem", { name: "Edit" }));
  expect([open.mock.calls.length, edit.mock.calls.length]).toEqual([2, 1]);
  cleanup();
  render(draw());
  expect(screen.queryByRole("button", { name: "Read" })).toBeNull();
});

it("reports every choice of a property, even if it stays the same", () => {
  const onChange = vi.fn();
  const select = (value: string | null) => (
    <RdPropSelect label="Status" value={value} options={[{ value: "todo", label: "To do" }]} onChange={onChange} />
  );
  const { rerender } = render(select(null));
  expect(screen.getByRole("button").textContent).toBe("Add status");
  rerender(select("todo"));
  fireEvent.click(screen.getByRole("button", { name: "Status: To do" }));
  expect(screen.queryByRole("separator")).toBeNull();
  fireEvent.click(screen.getByRole("menuitemradio", { name: "To do" }));
  expect([onChange.mock.calls, screen.queryByRole("menu")]).toEqual([[["todo"]], null]);
  expect(document.activeElement?.textContent).toBe("To do");
});

it("lists every option of a long property, and offers no search that nobody asked for", () => {
  const options = Array.from({ length: 130 }, (_, index) => ({ value: `${index}`, label: `Channel ${index}` }));
  render(<RdPropSelect label="Channel" value="3" options={options} onChange={() => {}} />);
  fireEvent.click(screen.getByRole("button"));
  expect([screen.getAllByRole("menuitemradio").length, screen.queryByRole("searchbox")]).toEqual([130, null]);
});

it("varies the placeholders of a list", () => {
  expect([0, 6, 7, -1].map(skeletonTitleWidth)).toEqual(["56%", "56%", "42%", "56%"]);
});
