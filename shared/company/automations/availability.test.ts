import { describe, expect, it } from "vitest";
import {
  automationActionAvailableForTrigger,
  automationConditionFieldsForTrigger,
  automationVariablesForTrigger,
} from "./availability";

describe("what follows a trigger", () => {
  it.each([
    ["task.created", true, true, 11, 13],
    ["approval.rejected", true, true, 19, 20],
    ["github.pull_request_merged", true, true, 11, 18],
    ["member.joined", false, true, 3, 6],
    ["task.deleted", false, false, 0, 5],
    ["schedule.recurring", false, false, 0, 1],
    ["constructor", false, true, 0, 0],
  ])(
    "offers the right steps after the trigger %s: editing the task %s, asking for approval %s, %i fields, %i variables",
    (kind, edits, approves, fields, variables) => {
      expect(automationActionAvailableForTrigger("task.set_status", kind)).toBe(edits);
      expect(automationActionAvailableForTrigger("approval.request", kind)).toBe(approves);
      expect(automationActionAvailableForTrigger("task.create", kind)).toBe(true);
      expect(automationConditionFieldsForTrigger(kind)).toHaveLength(fields);
      expect(automationVariablesForTrigger(kind)).toHaveLength(variables);
    },
  );
});
