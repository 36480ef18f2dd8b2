// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { type ComponentProps, useState } from "react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { AnchoredDialogPopover } from "../floating/anchored-dialog-popover";
import { VIRTUALIZE_THRESHOLD } from "../rows/use-row-window";
import { AppSelect } from "./app-select";

beforeEach(() => {
  document.documentElement.dataset.animationsEnabled = "false";
});
afterEach(cleanup);

const numbered = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ value: `${index}`, label: `Option ${index}` }));

type Props = Partial<ComponentProps<typeof AppSelect>>;

function Owner({ onChange, ...props }: Props) {
  const [value, setValue] = useState("");
  const change = (chosen: string) => {
    setValue(chosen);
    onChange?.(chosen);
  };
  return <AppSelect aria-label="Role" {...props} value={value} onChange={change} />;
}

function start(props: Props) {
  const onChange = vi.fn();
  render(<Owner {...props} onChange={onChange} />);
  const trigger = screen.getByRole("combobox", { name: "Role" });
  return { trigger, onChange, press: (key: string) => fireEvent.keyDown(trigger, { key }) };
}

const active = (control: HTMLElement) =>
  document.getElementById(control.getAttribute("aria-activedescendant") ?? "")?.textContent;

it("skips disabled options, and chooses nothing if no option was reached", () => {
  const { trigger, onChange, press } = start({
    options: numbered(3).map((option) => ({ ...option, disabled: option.value === "0" })),
  });
  press("ArrowDown");
  expect(active(trigger)).toBeUndefined();
  press("Enter");
  expect(screen.queryByRole("listbox")).toBeNull();
  expect(onChange).not.toHaveBeenCalled();

  press("ArrowDown");
  press("ArrowDown");
  expect(active(trigger)).toBe("Option 1");
  press("ArrowUp");
  expect(active(trigger)).toBe("Option 2");
  press(" ");
  expect(onChange).toHaveBeenCalledWith("2");
  expect(trigger.textContent).toBe("Option 2");
  press("Enter");
  fireEvent.click(screen.getByRole("option", { name: "Option 2" }));
  expect(onChange).toHaveBeenCalledTimes(2);
});

it.each([
  [7, undefined, false],
  [8, undefined, true],
  [50, false, false],
  [1, true, true],
])("of %i options, searchable %s", (count, searchable, expected) => {
  const { press } = start({ options: numbered(count), searchable });
  press("Enter");
  expect(screen.queryByRole("searchbox") !== null).toBe(expected);
});

it("finds an option by its label; Escape takes back the text first", () => {
  const { trigger, press } = start({
    groups: [
      { label: "North", options: [{ value: "lund", label: "Lund" }] },
      { label: "South", options: [{ value: "porto", label: "Porto" }] },
    ],
    searchable: true,
  });
  press("Enter");
  const field = screen.getByRole("searchbox", { name: "Filter options" });
  fireEvent.change(field, { target: { value: " PORT" } });
  expect(screen.queryByRole("group", { name: "North" })).toBeNull();
  expect(active(field)).toBe("Porto");
  fireEvent.change(field, { target: { value: "oslo" } });
  expect(screen.getByRole("status").textContent).toBe("No matches");
  fireEvent.keyDown(field, { key: "Escape" });
  expect(screen.getAllByRole("option")).toHaveLength(2);
  fireEvent.keyDown(field, { key: "Escape" });
  expect(screen.queryByRole("listbox")).toBeNull();
  expect(document.activeElement).toBe(trigger);
});

it("keeps the popover around it open while an option is chosen", () => {
  render(
    <AnchoredDialogPopover
      heading="Who can see this note"
      renderTrigger={({ ref, toggle, triggerProps }) => (
        <button type="button" ref={ref} {...triggerProps} onClick={toggle}>
          Share
        </button>
      )}
    >
      <AppSelect aria-label="Access" value="" onChange={() => {}} options={numbered(2)} />
    </AnchoredDialogPopover>,
  );
  const share = screen.getByRole("button", { name: "Share" });
  fireEvent.click(share);
  const access = screen.getByRole("combobox", { name: "Access" });
  expect(document.activeElement).toBe(access);

  fireEvent.click(access);
  const option = screen.getByRole("option", { name: "Option 1" });
  fireEvent.mouseDown(option);
  fireEvent.click(option);
  expect(access.textContent).toContain("Select…");
  fireEvent.click(access);
  fireEvent.keyDown(access, { key: "Escape" });
  expect(screen.queryByRole("listbox")).toBeNull();
  expect(screen.getByRole("dialog", { name: "Who can see this note" })).toBeDefined();
  act(() => void fireEvent.keyDown(access, { key: "Escape" }));
  expect(screen.queryByRole("dialog")).toBeNull();
  expect(document.activeElement).toBe(share);
});

it.each([
  ["plain", { options: numbered(3000) }],
  [
    "grouped",
    { groups: [0, 1500].map((from) => ({ label: `From ${from}`, options: numbered(from + 1500).slice(from) })) },
  ],
])("draws few of thousands of %s options, but always the one reached", (_, props) => {
  const { trigger, onChange, press } = start(props);
  press("ArrowDown");
  const steps = VIRTUALIZE_THRESHOLD;
  for (let step = 0; step < steps; step += 1) {
    press("ArrowUp");
  }
  expect(active(trigger)).toBe(`Option ${3000 - steps}`);
  expect(screen.getAllByRole("option").length).toBeLessThan(100);
  press("Enter");
  expect(onChange).toHaveBeenCalledWith(`${3000 - steps}`);
  press("ArrowDown");
  expect(screen.getByRole("option", { selected: true }).textContent).toBe(`Option ${3000 - steps}`);
});
