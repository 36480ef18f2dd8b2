/*
 * Checks that the countdown rounds down to whole units.
 */
import { expect, it } from "vitest";
import { formatSuspensionCountdown } from "./account-suspension";

const HOUR = 3600;

// 53 hours are 2 days and 5 hours, shown as 2 days. 59 seconds still read as one minute.
it.each([
  [53 * HOUR, "2 days remaining"],
  [24 * HOUR, "1 day remaining"],
  [4 * HOUR - 60, "3 hours remaining"],
  [90, "1 minute remaining"],
  [59, "1 minute remaining"],
  [0, null],
])("%i seconds before the end: %s", (seconds, text) => {
  const end = new Date("2026-03-05T15:07:00Z");
  expect(formatSuspensionCountdown(end.toISOString(), end.getTime() - seconds * 1000)).toBe(text);
});
