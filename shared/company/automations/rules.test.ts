import { expect, it } from "vitest";
import { createAutomationRuleRequestSchema, updateAutomationRuleRequestSchema } from "./rules";

it("fills in what a new rule leaves out, and nothing in a change", () => {
  const rule = {
    name: "Tidy up",
    trigger: { kind: "task.completed", config: {} },
    actions: [{ kind: "task.unassign", config: {} }],
  };
  expect(createAutomationRuleRequestSchema.parse(rule)).toEqual({ ...rule, enabled: true, conditions: null });
  expect(updateAutomationRuleRequestSchema.parse({ name: "Tidy" })).toEqual({ name: "Tidy" });
});
