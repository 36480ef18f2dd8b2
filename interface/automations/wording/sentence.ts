import { capitalize } from "@shared/common/capitalize";
import type { AutomationAction } from "@shared/company/automations/actions";
import {
  AUTOMATION_CONDITION_FIELD_TYPES,
  type AutomationCondition,
  type AutomationConditionField,
  type AutomationConditionGroup,
  type AutomationConditionOperator,
  conditionValueShape,
} from "@shared/company/automations/conditions";
import type { AutomationTrigger } from "@shared/company/automations/triggers";
import { formatDayKeyDisplay } from "../../kit/dates/format";
import type { Filters } from "../model/conditions";
import { type AutomationDraft, actionStepId, type RuleBody, type StepId } from "../model/draft";
import { CONDITION_FIELDS, conditionEnumOptions, OPERATOR_LABELS } from "../model/filter-labels";
import type { AutomationNames } from "../model/options";
import { actionPieces, type Piece, slot, slotOrBlank, triggerPieces } from "./phrases";
import { hoursPhrase, joinList, quote } from "./text";

// A rule's sentence is English in every language.

export type SentencePart =
  { kind: "text"; text: string } | { kind: "slot"; text: string; empty: boolean; step: StepId | undefined };

const toParts = (pieces: readonly Piece[], step?: StepId): SentencePart[] =>
  pieces.map((piece) => (typeof piece === "string" ? { kind: "text", text: piece } : { kind: "slot", ...piece, step }));

const capitalized = (parts: readonly SentencePart[]) =>
  parts.map((part, index) => (index === 0 ? { ...part, text: capitalize(part.text) } : part));

const TAG_WORDS: Partial<Record<AutomationConditionOperator, string>> = {
  contains: "include",
  not_contains: "don't include",
  is_empty: "are empty",
  is_not_empty: "are not empty",
};

export function referenceText(field: AutomationConditionField, value: string, names: AutomationNames): string {
  const type = AUTOMATION_CONDITION_FIELD_TYPES[field];
  switch (type) {
    case "user":
    case "team":
    case "project":
      return names[type](value);
    case "channel":
      return `#${names.channel(value)}`;
    case "date":
      return formatDayKeyDisplay(value) || value;
    case "text":
    case "tags":
      return quote(value, 32);
    default:
      return conditionEnumOptions(field)[value] ?? value;
  }
}

function conditionPieces({ field, operator, value }: AutomationCondition, names: AutomationNames): Piece[] {
  const { phrase } = CONDITION_FIELDS[field];
  const words = (field === "task.tags" && TAG_WORDS[operator]) || OPERATOR_LABELS[operator];
  if (conditionValueShape(field, operator) === "none") {
    return [`${phrase} `, slot(words)];
  }
  const texts =
    typeof value === "number"
      ? [hoursPhrase(value)]
      : [value].flat().flatMap((one) => (one ? [referenceText(field, one, names)] : []));
  return [`${phrase} ${words} `, slotOrBlank(joinList(texts, "or"), "something")];
}

const joinedBy = (match: AutomationConditionGroup["match"], items: readonly Piece[][]) =>
  items.flatMap((pieces, index) => (index === 0 ? pieces : [match === "all" ? " and " : " or ", ...pieces]));

function conditionsPieces({ match, items }: AutomationConditionGroup, names: AutomationNames): Piece[] {
  const piecesOf = (item: AutomationConditionGroup["items"][number]): Piece[] => {
    if (item.kind === "condition") {
      return conditionPieces(item, names);
    }
    const pieces = joinedBy(item.match, item.conditions.map(piecesOf));
    return item.conditions.length > 1 ? ["(", ...pieces, ")"] : pieces;
  };
  return joinedBy(match, items.map(piecesOf));
}

export const plainSentence = (parts: readonly SentencePart[]): string => parts.map(({ text }) => text).join("");

export function triggerRowParts(trigger: AutomationTrigger | null, names: AutomationNames): SentencePart[] {
  const pieces = trigger ? triggerPieces(trigger, names) : [slotOrBlank("", "something happens")];
  return capitalized(toParts(trigger?.kind === "schedule.recurring" ? pieces : ["When ", ...pieces], "trigger"));
}

export const conditionsRowParts = (conditions: AutomationConditionGroup, names: AutomationNames): SentencePart[] =>
  capitalized(toParts(conditionsPieces(conditions, names)));

export const actionRowParts = (action: AutomationAction, names: AutomationNames): SentencePart[] =>
  capitalized(toParts(actionPieces(action, names)));

interface SentenceSource extends Pick<AutomationDraft, "trigger"> {
  conditions: Filters;
  steps: readonly { key?: string; action: AutomationAction }[];
}

export function ruleSentence({ trigger, conditions, steps }: SentenceSource, names: AutomationNames): SentencePart[] {
  const lead = trigger?.kind === "schedule.recurring" ? ", " : ", then ";
  const textBefore = (index: number) => {
    if (index === 0) {
      return lead;
    }
    if (steps[index - 1]?.action.kind === "flow.delay") {
      return ", then ";
    }
    return index < steps.length - 1 ? ", " : steps.length > 2 ? ", and " : " and ";
  };
  return [
    ...triggerRowParts(trigger, names),
    ...(conditions ? toParts([", if ", ...conditionsPieces(conditions, names)], "conditions") : []),
    ...(steps.length === 0 ? toParts([lead, slotOrBlank("", "do something")]) : []),
    ...steps.flatMap(({ key, action }, index) =>
      toParts([textBefore(index), ...actionPieces(action, names)], key === undefined ? key : actionStepId(key)),
    ),
    ...toParts(["."]),
  ];
}

export const savedRuleSentence = (rule: RuleBody, names: AutomationNames): string =>
  plainSentence(ruleSentence({ ...rule, steps: rule.actions.map((action) => ({ action })) }, names));
