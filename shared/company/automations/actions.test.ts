import { describe, expect, it } from "vitest";
import { automationActionListSchema, automationActionSchema } from "./actions";

const wait = (amount: number, unit = "minutes") => ({ kind: "flow.delay", config: { amount, unit } });
const step = { kind: "task.unassign", config: {} };

describe("the waits of a rule", () => {
  it.each([
    ["three of ten days together", [wait(10, "days"), wait(10, "days"), wait(240, "hours"), step], []],
    ["a fourth", [wait(1), step, wait(1), step, wait(1), step, wait(1), step], ["6: A rule can wait at most 3 times"]],
    [
      "a minute above 30 days",
      [wait(15, "days"), wait(15, "days"), wait(1), step],
      [": Waits cannot add up to more than 30 days"],
    ],
    ["nothing else", [wait(1)], ["0: A wait cannot be the last or only step"]],
    [
      "all at once",
      [wait(31, "days"), wait(1), wait(1), wait(1)],
      [
        "3: A rule can wait at most 3 times",
        ": Waits cannot add up to more than 30 days",
        "3: A wait cannot be the last or only step",
      ],
    ],
  ])("%s", (_, steps, expected) => {
    const issues = automationActionListSchema.safeParse(steps).error?.issues ?? [];
    expect(issues.map(({ path, message }) => `${path.join(".")}: ${message}`)).toEqual(expected);
  });
});

it.each([
  ["https://example.org/hook", true],
  ["http://example.org/hook", false],
  ["HTTPS://example.org/hook", false],
  ["https://", false],
])("lets an automation call the webhook %s: %s", (url, allowed) =>
  expect(automationActionSchema.safeParse({ kind: "webhook.send", config: { url } }).success).toBe(allowed),
);
