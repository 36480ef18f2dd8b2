// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { dayKeyFromDate, parseDayKey } from "../../kit/dates/days";
import { CalendarPeriodNav, CalendarWorkspaceSourceControl } from "./calendar-controls";

afterEach(cleanup);

it.each([
  ["month", "Next month", "2026-02-28"],
  ["week", "Previous week", "2026-01-24"],
  ["day", "Next day", "2026-02-01"],
] as const)("steps by a %s from the 31st of January", (mode, name, day) => {
  const onAnchorChange = vi.fn<(anchor: Date) => void>();
  render(<CalendarPeriodNav mode={mode} anchor={parseDayKey("2026-01-31")} onAnchorChange={onAnchorChange} />);
  fireEvent.click(screen.getByRole("button", { name }));
  expect(onAnchorChange.mock.calls.map(([anchor]) => dayKeyFromDate(anchor))).toEqual([day]);
});

it.each([
  [true, true, "Both"],
  [false, true, "Business"],
  [false, false, "Personal"],
])("with personal %s and business %s the source is %s", (personal, business, text) => {
  render(<CalendarWorkspaceSourceControl sources={{ personal, business }} onSelect={() => {}} />);
  expect(screen.getByRole("button", { pressed: true }).textContent).toBe(text);
});
