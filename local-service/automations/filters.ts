/*
 * Decides whether a rule's conditions hold for a task. passesFilters goes through the group, reads
 * each condition's value from the task with FIELDS and has holds compare it with the wanted value.
 * A group may contain further groups, one level deep, and each joins its results by its own match.
 */
import type {
  AutomationCondition,
  AutomationConditionField,
  AutomationConditionGroup,
} from "@shared/company/automations/conditions";
import type { Task } from "@shared/productivity/tasks";
import { dayOf } from "../day-keys";
import { isSameText } from "./triggers";

const HOUR_MS = 3_600_000;

type Found = string | number | string[] | null;

const FIELDS: Partial<Record<AutomationConditionField, (task: Task, now: Date) => Found>> = {
  "task.title": ({ title }) => title,
  "task.description": ({ description }) => description,
  "task.status": ({ status }) => status,
  "task.priority": ({ priority }) => priority,
  "task.assignee": ({ assigneeId }) => assigneeId,
  "task.creator": ({ userId }) => userId,
  "task.project": ({ projectId }) => projectId,
  "task.team": ({ teamId }) => teamId,
  "task.tags": ({ tags }) => tags,
  "task.due_date": ({ dueDate }) => dueDate && dayOf({ timeZone: null }, new Date(dueDate)),
  "task.due_in_hours": ({ dueDate }, now) => (dueDate ? (Date.parse(dueDate) - now.getTime()) / HOUR_MS : null),
};

function holds({ operator, value }: AutomationCondition, found: Found): boolean {
  const wanted = String(value);
  // The number 0 isn't empty, but an empty text or tag list is.
  const isEmpty = found === null || (typeof found !== "number" && found.length === 0);
  // Numbers are rounded here but not for gt and lt: 2.4 hours equals 2 and is also greater than 2.
  const equals =
    typeof found === "number" ? Math.round(found) === value : typeof found === "string" && isSameText(found, wanted);
  // Unlike equals and contains, this comparison is case-sensitive.
  const isAmong = Array.isArray(value) && typeof found === "string" && value.includes(found);
  const contains = Array.isArray(found)
    ? found.some((tag) => isSameText(tag, wanted))
    : typeof found === "string" && found.toLowerCase().includes(wanted.toLowerCase());
  return {
    eq: equals,
    neq: !equals,
    in: isAmong,
    not_in: !isAmong,
    is_empty: isEmpty,
    is_not_empty: !isEmpty,
    contains,
    not_contains: !contains,
    gt: typeof found === "number" && found > Number(value),
    lt: typeof found === "number" && found < Number(value),
    before: typeof found === "string" && found < wanted,
    after: typeof found === "string" && found > wanted,
  }[operator];
}

export function passesFilters(group: AutomationConditionGroup | null, task: Task | null, now: Date): boolean {
  // Without a task, or for a field that FIELDS doesn't have, the value is null. The negated
  // operators and is_empty then hold.
  const test = (condition: AutomationCondition) =>
    holds(condition, (task && FIELDS[condition.field]?.(task, now)) ?? null);
  const join = (match: "all" | "any", results: boolean[]) =>
    match === "all" ? results.every(Boolean) : results.some(Boolean);
  // No group means no restriction. An empty "all" group passes too, while an empty "any" group
  // fails.
  return (
    !group ||
    join(
      group.match,
      group.items.map((item) => (item.kind === "group" ? join(item.match, item.conditions.map(test)) : test(item))),
    )
  );
}
