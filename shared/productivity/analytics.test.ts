/*
 * Checks which pairs of dates the analytics query accepts, and the single problem it reports
 * otherwise.
 */
import { expect, it } from "vitest";
import { completionAnalyticsQuerySchema } from "./analytics";

// The second row crosses a leap year and spans exactly 366 days, the longest range allowed.
it.each([
  ["2026-03-12", "2026-03-12", undefined],
  ["2024-01-01", "2025-01-01", undefined],
  ["2024-01-01", "2025-01-02", ["to", "Date range cannot exceed 366 days"]],
  ["2026-03-12", "2026-03-11", ["to", "End date must be on or after start date"]],
  ["2026-13-12", "2026-03-11", ["from", "Invalid date range"]],
])("checks the time span of a request for insights, from %s to %s: %o", (from, to, problem) => {
  const { error } = completionAnalyticsQuerySchema.safeParse({ from, to, lifeContext: "personal", limit: "25" });
  // An accepted range has neither an `error` nor a `problem`, so both sides are undefined.
  expect(error?.issues.map((issue) => [...issue.path, issue.message])).toEqual(problem && [problem]);
});
