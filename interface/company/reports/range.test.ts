import { afterEach, expect, it, vi } from "vitest";
import { bucketLabel, customRange, isInReportRange, nextBucketStart, reportBucketUnit, reportRangeDays } from "./range";
import { previewRows, reportTableColumns } from "./table";

afterEach(() => vi.unstubAllEnvs());

it("holds both chosen days in either order, and nothing after them", () => {
  const range = { from: new Date(2026, 2, 1), to: new Date(2026, 2, 11) };
  expect(customRange({ from: "2026-03-10", to: "2026-03-01" })).toEqual(range);
  expect(customRange({ from: "2026-02-30", to: "2026-03-01" })).toBeNull();
  const instants = [range.from.toISOString(), range.to.toISOString(), "soon", null];
  expect(instants.map((iso) => isInReportRange(iso, range))).toEqual([true, false, false, false]);
});

it.each([
  ["2026-03-01", 1, "day"],
  ["2026-03-31", 31, "day"],
  ["2026-04-01", 32, "week"],
  ["2026-09-06", 190, "week"],
  ["2026-09-07", 191, "month"],
])("from March to %s are %i days, by the %s, though the clocks change", (to, days, unit) => {
  vi.stubEnv("TZ", "Europe/Stockholm");
  const range = customRange({ from: "2026-03-01", to });
  expect(range && [reportRangeDays(range), reportBucketUnit(range)]).toEqual([days, unit]);
});

it.each([
  ["day", "Feb 1, 2026"],
  ["week", "Feb 7, 2026"],
  ["month", "February 2026"],
] as const)("the %s after the last of January is %s", (unit, label) => {
  expect(bucketLabel(nextBucketStart(new Date(2026, 0, 31), unit), unit, new Date(2027, 0, 1))).toBe(label);
});

it("previews a hundred rows, with narrow columns for numbers", () => {
  expect(previewRows(Array(250).fill(0))).toMatchObject({ visible: { length: 100 }, hidden: 150 });
  expect(reportTableColumns([{ align: "end" }, {}, { align: "end" }])).toBe(
    "minmax(0, 2fr) minmax(0, 1fr) minmax(64px, 88px)",
  );
});
