import { describe, expect, it } from "vitest";
import { automationConditionGroupSchema, automationConditionSchema } from "./conditions";

const condition = (field: string, operator: string, value: unknown) => ({ kind: "condition", field, operator, value });

describe("a condition", () => {
  const OPERATOR = "That operator does not apply to this field";
  const VALUE = "Condition value does not match the operator";

  it.each([
    ["task.due_in_hours", "eq", 24, []],
    ["task.due_in_hours", "neq", 24, [OPERATOR]],
    ["task.due_in_hours", "gt", "24", [VALUE]],
    ["task.status", "eq", "no status", []],
    ["task.status", "is_empty", "x", [OPERATOR]],
    ["task.tags", "contains", "urgent", []],
    ["task.due_date", "before", "2024-02-30", []],
    ["task.due_date", "before", "2024-2-3", [VALUE]],
    ["task.assignee", "is_empty", null, []],
    ["task.assignee", "is_empty", "", [VALUE]],
    ["task.assignee", "in", [""], [VALUE]],
    ["task.assignee", "in", [], [expect.stringContaining("Too small"), VALUE]],
    ["task.colour", "eq", "red", [expect.stringContaining("Invalid option")]],
  ])("%s %s %j", (field, operator, value, expected) => {
    const issues = automationConditionSchema.safeParse(condition(field, operator, value)).error?.issues ?? [];
    expect(issues.map(({ message }) => message)).toEqual(expected);
  });
});

describe("a group", () => {
  const paths = (...items: unknown[]) =>
    automationConditionGroupSchema.safeParse({ match: "all", items }).error?.issues.map(({ path }) => path.join("."));
  const good = condition("task.title", "contains", "x");
  const nested = (...conditions: unknown[]) => ({ kind: "group", match: "any", conditions });

  it("reports which condition inside a group is wrong", () => {
    expect(paths(good, nested(good))).toBeUndefined();
    expect(paths(good, condition("task.title", "contains", ""))).toEqual(["items.1.value"]);
    expect(paths(nested(good, condition("task.title", "gt", 1)))).toEqual(["items.0.conditions.1.operator"]);
  });

  it("refuses a value that is neither a condition nor a group of conditions", () => {
    expect(paths(condition("task.colour", "eq", "red"))).toEqual(["items.0"]);
    expect(paths(nested(nested(good)))).toEqual(["items.0"]);
  });
});
