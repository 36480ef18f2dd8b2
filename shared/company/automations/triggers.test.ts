/*
 * Parses trigger objects with the trigger schema and compares the problems found, each written as
 * its path and message. The cases cover the extra rules for schedules, the list of mention
 * sources, and the difference between strict settings and a lenient outer object.
 */
import { expect, it } from "vitest";
import { automationTriggerSchema } from "./triggers";

/**
 * Undefined means that the trigger is valid, because a successful parse has no error to read
 * issues from.
 */
const problems = (trigger: unknown) =>
  automationTriggerSchema.safeParse(trigger).error?.issues.map(({ path, message }) => `${path.join(".")}: ${message}`);

/**
 * The overrides are spread last, so a case can replace a valid default such as the time zone.
 */
const schedule = (config: object) => ({
  kind: "schedule.recurring",
  config: { frequency: "daily", time: "09:00", timezone: "Europe/Berlin", ...config },
});

const WEEKDAY = "config.weekdays: Weekly schedules need at least one weekday";

// The order of the expected problems counts. An empty list breaks both the list's own minimum and
// the weekly rule, so it gives two.
it.each([
  ["a daily schedule with weekdays", {}, undefined],
  ["a weekly one without", { frequency: "weekly" }, [WEEKDAY]],
  ["an empty list of weekdays", { frequency: "weekly", weekdays: [] }, [expect.stringContaining("weekdays"), WEEKDAY]],
  [
    "a monthly one without a day",
    { frequency: "monthly" },
    ["config.dayOfMonth: Monthly schedules need a day of the month"],
  ],
  ["a made-up zone", { timezone: "Europe/Atlantis" }, ["config.timezone: Enter a valid IANA timezone"]],
  [
    "an empty zone",
    { timezone: "" },
    [expect.stringContaining("config.timezone: Too small"), "config.timezone: Enter a valid IANA timezone"],
  ],
])("%s", (_, config, expected) => expect(problems(schedule(config))).toEqual(expected));

it("refuses a trigger for mentions that names a source twice or none", () => {
  const mention = (sources: string[]) => problems({ kind: "mention.created", config: { sources } });
  expect(mention(["task_comment", "channel_message"])).toBeUndefined();
  expect(mention(["task_comment", "task_comment"])).toEqual(["config.sources: Mention sources must be unique"]);
  expect(mention([])).toEqual([expect.stringContaining("Too small")]);
});

it("refuses settings that belong to another kind of trigger, and drops unknown fields", () => {
  // The strict settings report unknown keys as a single issue.
  expect(problems({ kind: "task.created", config: { toStatus: "done" } })).toHaveLength(1);
  // The outer object isn't strict, so the extra note is dropped without an issue.
  expect(automationTriggerSchema.parse({ kind: "task.created", config: {}, note: "x" })).toEqual({
    kind: "task.created",
    config: {},
  });
});
