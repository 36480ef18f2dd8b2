import { afterEach, expect, it, vi } from "vitest";
import { dayKeyFromDate } from "../../kit/dates/days";
import { DEFAULT_REPORT_CONFIG } from "./config";
import { resolveReportRange, withReportRangePreset } from "./presets";
import {
  bucketLabel,
  buildReportBuckets,
  customRange,
  formatReportRangeLabel,
  isInReportRange,
  nextBucketStart,
  reportBucketUnit,
  reportRangeDays,
} from "./range";
import { previewRows, reportColumnWidth } from "./table";

afterEach(() => vi.unstubAllEnvs());

it("includes both days of a report's range, in whichever order they were chosen", () => {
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
  ["month", "Feb 2026"],
] as const)("the %s after the last of January is %s", (unit, label) => {
  expect(bucketLabel(nextBucketStart(new Date(2026, 0, 31), unit), unit, new Date(2027, 0, 1))).toBe(label);
});

it("previews a hundred rows, with narrow columns for numbers", () => {
  expect(previewRows(Array(250).fill(0))).toMatchObject({ visible: { length: 100 }, hidden: 150 });
  expect((["end", undefined, "end"] as const).map(reportColumnWidth).join(" ")).toBe(
    "minmax(112px, 2fr) minmax(72px, 1fr) minmax(64px, 88px)",
  );
});

it.each([
  ["last_7", "2025-04-01", "Mar 26 – Apr 1", 7],
  ["last_30", "2025-11-02", "Oct 4 – Nov 2", 30],
  ["last_90", "2025-03-15", "Dec 16, 2024 – Mar 15, 2025", 13],
  ["this_month", "2025-05-01", "May 1 – May 1", 1],
  ["last_month", "2025-01-31", "Dec 1, 2024 – Dec 31, 2024", 31],
  ["this_quarter", "2025-12-31", "Oct 1 – Dec 31", 14],
] as const)("%s on %s is %s, in %i buckets from midnight to midnight", (preset, day, label, count) => {
  vi.stubEnv("TZ", "Europe/Stockholm");
  const now = new Date(`${day}T00:30:00`);
  const range = resolveReportRange({ preset }, now);
  const buckets = range ? buildReportBuckets(range, now) : [];
  expect(range && [formatReportRangeLabel(range, now), buckets.length]).toEqual([label, count]);
  expect([buckets[0]?.start, buckets.at(-1)?.end]).toEqual([range?.from, range?.to]);
  expect(buckets.filter(({ start, end }) => start.getHours() + end.getHours() > 0)).toEqual([]);
});

it("divides a long range into its last sixty months", () => {
  const range = customRange({ from: "0100-06-15", to: "2025-03-15" });
  const buckets = range ? buildReportBuckets(range, new Date()) : [];
  expect([buckets.length, buckets[0] && dayKeyFromDate(buckets[0].start)]).toEqual([60, "2020-04-01"]);
});

it("opens a custom range with the period that was shown, and keeps an incomplete one", () => {
  const now = new Date(2025, 2, 15, 9);
  const custom = withReportRangePreset(DEFAULT_REPORT_CONFIG, "custom", now);
  expect(custom.range).toEqual({ preset: "custom", from: "2025-02-14", to: "2025-03-15" });
  const half = { ...custom, range: { ...custom.range, to: "" } };
  expect(withReportRangePreset(half, "custom", now)).toEqual(half);
  expect(withReportRangePreset(half, "last_7", now).range).toEqual({ preset: "last_7" });
});
