import { z } from "zod";
import { dayKey } from "../../common/fields";
import { keysOf } from "../../common/keys";

export type AutomationConditionFieldType = keyof typeof OPERATORS_BY_TYPE;

const OPERATORS = [
  "eq",
  "neq",
  "in",
  "not_in",
  "is_empty",
  "is_not_empty",
  "contains",
  "not_contains",
  "gt",
  "lt",
  "before",
  "after",
] as const;
export const automationConditionOperatorSchema = z.enum(OPERATORS);
export type AutomationConditionOperator = z.infer<typeof automationConditionOperatorSchema>;

const BY_ID = ["eq", "neq", "in", "not_in", "is_empty", "is_not_empty"] as const;

/** The first operator is the default for a new condition. */
const OPERATORS_BY_TYPE = {
  enum: ["eq", "neq", "in", "not_in"],
  user: BY_ID,
  project: BY_ID,
  team: BY_ID,
  channel: BY_ID,
  text: ["contains", "not_contains", "eq", "neq", "is_empty", "is_not_empty"],
  tags: ["contains", "not_contains", "is_empty", "is_not_empty"],
  number: ["eq", "gt", "lt"],
  date: ["before", "after", "is_empty", "is_not_empty"],
} as const satisfies Record<string, readonly AutomationConditionOperator[]>;

export const automationOperatorsForType = (
  type: AutomationConditionFieldType,
): readonly AutomationConditionOperator[] => OPERATORS_BY_TYPE[type];

export const AUTOMATION_CONDITION_FIELD_TYPES = {
  "task.title": "text",
  "task.description": "text",
  "task.status": "enum",
  "task.priority": "enum",
  "task.assignee": "user",
  "task.creator": "user",
  "task.project": "project",
  "task.team": "team",
  "task.tags": "tags",
  "task.due_date": "date",
  "task.due_in_hours": "number",
  "mention.user": "user",
  "mention.source": "enum",
  "mention.actor": "user",
  "project.name": "text",
  "project.status": "enum",
  "project.health": "enum",
  "project.owner": "user",
  "project.team": "team",
  "approval.subject_kind": "enum",
  "approval.status": "enum",
  "approval.requester": "user",
  "member.user": "user",
  "member.role": "enum",
  "member.team": "team",
  "channel.id": "channel",
  "channel.message": "text",
} as const satisfies Record<string, AutomationConditionFieldType>;

const FIELD_KEYS = keysOf(AUTOMATION_CONDITION_FIELD_TYPES);
export const automationConditionFieldSchema = z.enum(FIELD_KEYS);
export type AutomationConditionField = z.infer<typeof automationConditionFieldSchema>;

export type ConditionValueShape = "none" | "number" | "strings" | "date" | "string";

const SHAPES: Partial<Record<AutomationConditionOperator, ConditionValueShape>> = {
  is_empty: "none",
  is_not_empty: "none",
  in: "strings",
  not_in: "strings",
  gt: "number",
  lt: "number",
  before: "date",
  after: "date",
};

export const automationConditionValueShape = (operator: AutomationConditionOperator): ConditionValueShape =>
  SHAPES[operator] ?? "string";

export const conditionValueShape = (
  field: AutomationConditionField,
  operator: AutomationConditionOperator,
): ConditionValueShape =>
  AUTOMATION_CONDITION_FIELD_TYPES[field] === "number" && operator === "eq"
    ? "number"
    : automationConditionValueShape(operator);

const conditionValueSchema = z.union([z.string(), z.number(), z.array(z.string()).min(1), z.null()]);
export type AutomationConditionValue = z.infer<typeof conditionValueSchema>;

export function valueMatchesShape(shape: ConditionValueShape, value: AutomationConditionValue): boolean {
  switch (shape) {
    case "none":
      return value === null;
    case "number":
      return Number.isFinite(value);
    case "strings":
      return Array.isArray(value) && value.length > 0 && value.every((entry) => entry !== "");
    case "date":
      return dayKey.safeParse(value).success;
    case "string":
      return typeof value === "string" && value !== "";
  }
}

export const automationConditionSchema = z
  .strictObject({
    kind: z.literal("condition"),
    field: automationConditionFieldSchema,
    operator: automationConditionOperatorSchema,
    value: conditionValueSchema,
  })
  .superRefine(({ field, operator, value }, { addIssue }) => {
    const type = AUTOMATION_CONDITION_FIELD_TYPES[field];
    if (!automationOperatorsForType(type).includes(operator)) {
      addIssue({ code: "custom", path: ["operator"], message: "That operator does not apply to this field" });
    } else if (!valueMatchesShape(conditionValueShape(field, operator), value)) {
      addIssue({ code: "custom", path: ["value"], message: "Condition value does not match the operator" });
    }
  });
export type AutomationCondition = z.infer<typeof automationConditionSchema>;

const match = z.enum(["all", "any"]);

export const automationNestedConditionGroupSchema = z.strictObject({
  kind: z.literal("group"),
  match,
  conditions: z.array(automationConditionSchema).min(1).max(20),
});
export type AutomationNestedConditionGroup = z.infer<typeof automationNestedConditionGroupSchema>;

export const automationConditionGroupSchema = z.strictObject({
  match,
  items: z
    .array(z.union([automationConditionSchema, automationNestedConditionGroupSchema]))
    .min(1)
    .max(20),
});
export type AutomationConditionGroup = z.infer<typeof automationConditionGroupSchema>;
