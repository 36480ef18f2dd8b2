import { expect, it } from "vitest";
import { createAutomationRuleRequestSchema, updateAutomationRuleRequestSchema } from "./rules";

it("fills in defaults for a new automation, but not when one is changed", () => {
  const rule = {
    name: "Tidy up",
    trigger: { kind: "task.completed", config: {} },
    actions: [{ kind: "task.unassign", config: {} }],
  };
  expect(createAutomationRuleRequestSchema.parse(rule)).toEqual({ ...rule, enabled: true, conditions: null });
  expect(updateAutomationRuleRequestSchema.parse({ name: "Tidy" })).toEqual({ name: "Tidy" });
});
