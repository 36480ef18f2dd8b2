import { automationConditionFieldsForTrigger } from "@shared/company/automations/availability";
import {
  AUTOMATION_CONDITION_FIELD_TYPES,
  type AutomationCondition,
  type AutomationConditionField,
  type AutomationConditionGroup,
  type AutomationConditionOperator,
  type AutomationConditionValue,
  automationOperatorsForType,
  type ConditionValueShape,
  conditionValueShape,
} from "@shared/company/automations/conditions";
import type { AutomationTriggerKind } from "@shared/company/automations/triggers";

/** Null if the rule has no filters. */
export type Filters = AutomationConditionGroup | null;
type Item = AutomationConditionGroup["items"][number];

export interface ConditionPath {
  item: number;
  /** The index inside an "or" group. */
  child?: number;
}

const EMPTY_VALUES: Readonly<Record<ConditionValueShape, AutomationConditionValue>> = {
  none: null,
  strings: [],
  number: 24,
  string: "",
  date: "",
};

export const operatorsForField = (field: AutomationConditionField) =>
  automationOperatorsForType(AUTOMATION_CONDITION_FIELD_TYPES[field]);

export function defaultCondition(field: AutomationConditionField): AutomationCondition {
  const operator = operatorsForField(field)[0] ?? "eq";
  return { kind: "condition", field, operator, value: EMPTY_VALUES[conditionValueShape(field, operator)] };
}

/** Keeps the value if the new operator accepts it. */
export function withOperator(condition: AutomationCondition, operator: AutomationConditionOperator) {
  const { field, value } = condition;
  const [from, to] = [conditionValueShape(field, condition.operator), conditionValueShape(field, operator)];
  const asList = from === "string" && to === "strings" && typeof value === "string" && value !== "" && [value];
  return { ...condition, operator, value: from === to ? value : asList || EMPTY_VALUES[to] };
}

/** Also removes groups that are now empty. */
function withItems(group: Filters, items: readonly Item[]): Filters {
  const kept = items.filter((item) => item.kind === "condition" || item.conditions.length > 0);
  return kept.length > 0 ? { match: group?.match ?? "all", items: kept } : null;
}

function spliceAt(group: AutomationConditionGroup, { item, child }: ConditionPath, ...next: AutomationCondition[]) {
  const found = group.items[item];
  const replacement =
    found?.kind === "group" && child !== undefined
      ? [{ ...found, conditions: found.conditions.toSpliced(child, 1, ...next) }]
      : next;
  return withItems(group, group.items.toSpliced(item, 1, ...replacement));
}

export const updateCondition = (group: AutomationConditionGroup, path: ConditionPath, next: AutomationCondition) =>
  spliceAt(group, path, next);

export const removeCondition = (group: AutomationConditionGroup, path: ConditionPath) => spliceAt(group, path);

export function addCondition(group: Filters, field: AutomationConditionField, groupIndex?: number): Filters {
  return group && groupIndex !== undefined
    ? spliceAt(group, { item: groupIndex, child: Number.POSITIVE_INFINITY }, defaultCondition(field))
    : withItems(group, [...(group?.items ?? []), defaultCondition(field)]);
}

export const addConditionGroup = (group: Filters, field: AutomationConditionField): Filters =>
  withItems(group, [...(group?.items ?? []), { kind: "group", match: "any", conditions: [defaultCondition(field)] }]);

export const setConditionMatch = (
  group: AutomationConditionGroup,
  match: AutomationConditionGroup["match"],
  groupIndex?: number,
): Filters =>
  groupIndex === undefined
    ? { ...group, match }
    : withItems(
        group,
        group.items.map((item, index) => (index === groupIndex && item.kind === "group" ? { ...item, match } : item)),
      );

export const listConditions = (group: Filters): AutomationCondition[] =>
  group?.items.flatMap((item) => (item.kind === "group" ? item.conditions : [item])) ?? [];

export const fitsTrigger = (triggerKind: AutomationTriggerKind) => (condition: AutomationCondition) =>
  automationConditionFieldsForTrigger(triggerKind).includes(condition.field);

export function pruneConditionsForTrigger(group: Filters, triggerKind: AutomationTriggerKind): Filters {
  const fits = fitsTrigger(triggerKind);
  const prune = (item: Item): Item[] =>
    item.kind === "group" ? [{ ...item, conditions: item.conditions.filter(fits) }] : [item].filter(fits);
  return withItems(group, group?.items.flatMap(prune) ?? []);
}

/** Adds those of `all` that the trigger has no place for. They stay joined by "and" or "or" as they were. */
export function withHidden(shown: Filters, all: Filters, triggerKind: AutomationTriggerKind): Filters {
  const isHidden = (item: Item) => !pruneConditionsForTrigger({ match: "all", items: [item] }, triggerKind);
  const hidden = all?.items.filter(isHidden) ?? [];
  return withItems(hidden.length > 0 ? all : shown, [...(shown?.items ?? []), ...hidden]);
}
