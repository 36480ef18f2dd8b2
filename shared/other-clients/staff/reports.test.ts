/*
 * Checks which error messages the bulk report request gives for each staff action. Each row pairs
 * part of a request with the messages expected, in order, because toEqual compares the arrays
 * position by position.
 */
import { expect, it } from "vitest";
import { staffReportBulkRequestSchema } from "./reports";

const HOURS = "Enter a duration in hours for custom suspension";

it.each([
  [{ action: "warn" }, ["A note is required when warning"]],
  [{ action: "warn", note: "  " }, ["A note is required when warning"]],
  [{ action: "warn", note: " Stop " }, []],
  [{ action: "suspend", durationPreset: "custom" }, ["A note is required when suspending", HOURS]],
  [{ action: "suspend", durationPreset: "custom", customDurationHours: "48", note: "Spam" }, []],
  [{ action: "dismiss", durationPreset: "custom" }, []],
])("checks what staff do with several reports: %j", (request, expected) => {
  // The id has to be valid, or its own issue would turn up in each row. On success error is
  // undefined, which becomes an empty list.
  const reportIds = ["11111111-1111-1111-1111-111111111111"];
  const { error } = staffReportBulkRequestSchema.safeParse({ reportIds, ...request });
  expect(error?.issues.map((issue) => issue.message) ?? []).toEqual(expected);
});
