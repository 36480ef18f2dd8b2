import { type TaskPriority, type TaskStatus, taskPrioritySchema } from "@shared/productivity/tasks";
import { t } from "../../../base/i18n";
import type { MappingErrors } from "./draft";

export const CATEGORY_NAME_MAX = 100;

export interface ColumnItem {
  id: string;
  name: string;
  color?: string | null;
}

/** The parts of a board or project that have to be mapped to task fields. */
export interface ColumnSchema {
  /** Lists in Trello, sections in Asana. */
  columns: readonly ColumnItem[];
  /** Labels in Trello, tags in Asana. */
  labels: readonly ColumnItem[];
  /** Fields whose options can be mapped to priorities. Only Asana has them. Trello uses labels for that. */
  priorityFields: readonly (ColumnItem & { options: readonly ColumnItem[] })[];
}

type Levels = Record<TaskPriority, string[]>;

/** A common form of Trello's and Asana's mappings. */
export interface ColumnMapping {
  columns: Record<string, TaskStatus>;
  priority: (Levels & { fieldId?: string }) | null;
  category: Record<string, string> | null;
  dueDate: boolean;
  completedDone: boolean;
}

export type LabelUse = "" | TaskPriority | "category";

/** A `Map` rather than an object, because an id could be "constructor". */
export interface ColumnMappingDraft {
  columns: ReadonlyMap<string, TaskStatus | "">;
  labels: ReadonlyMap<string, LabelUse>;
  /** As typed. Kept when a label is used for something else. */
  categoryNames: ReadonlyMap<string, string>;
  priorityFieldId: string;
  /** The priorities for the options of all priority fields. */
  levels: ReadonlyMap<string, TaskPriority | "">;
  dueDate: boolean;
  completedDone: boolean;
}

const LEVELS = taskPrioritySchema.options;

const levelOf = (priority: Levels | null | undefined, id: string) =>
  LEVELS.find((level) => priority?.[level].includes(id)) ?? "";

export function draftFromColumnMapping(mapping: ColumnMapping | null, schema: ColumnSchema): ColumnMappingDraft {
  const { columns, labels, priorityFields } = schema;
  const statuses = new Map(Object.entries(mapping?.columns ?? {}));
  const categories = new Map(Object.entries(mapping?.category ?? {}));
  const priority = mapping?.priority;
  const field = priorityFields.find(({ id }) => id === priority?.fieldId);
  const labelPriority = priority?.fieldId === undefined ? priority : null;
  return {
    columns: new Map(columns.map(({ id }) => [id, statuses.get(id) ?? ""])),
    labels: new Map(labels.map(({ id }) => [id, categories.has(id) ? "category" : levelOf(labelPriority, id)])),
    categoryNames: new Map([...categories].filter(([id]) => labels.some((label) => label.id === id))),
    priorityFieldId: field?.id ?? "",
    levels: new Map(field?.options.map(({ id }) => [id, levelOf(priority, id)])),
    dueDate: mapping?.dueDate ?? true,
    completedDone: mapping?.completedDone ?? true,
  };
}

export const withEntry = <Value>(entries: ReadonlyMap<string, Value>, id: string, value: Value) =>
  new Map(entries).set(id, value);

/** A label that becomes a category starts with the text typed for it before, or with its own name. */
export function setLabelUse(draft: ColumnMappingDraft, { id, name }: ColumnItem, use: LabelUse): ColumnMappingDraft {
  const labels = withEntry(draft.labels, id, use);
  return use === "category" && !draft.categoryNames.has(id)
    ? { ...draft, labels, categoryNames: withEntry(draft.categoryNames, id, name.trim()) }
    : { ...draft, labels };
}

/** The names for all labels that are used as categories. May include empty names. */
const namedCategories = ({ labels, categoryNames }: ColumnMappingDraft) =>
  [...labels].flatMap(([id, use]) => (use === "category" ? [[id, (categoryNames.get(id) ?? "").trim()] as const] : []));

function sortByLevel(levels: Iterable<readonly [id: string, level: string]>): Levels | null {
  const sorted: Levels = { urgent: [], high: [], medium: [], low: [] };
  const entries = [...levels];
  for (const level of LEVELS) {
    sorted[level] = entries.flatMap(([id, own]) => (own === level ? [id] : []));
  }
  return LEVELS.some((level) => sorted[level].length > 0) ? sorted : null;
}

export function columnMappingFromDraft(draft: ColumnMappingDraft, schema: ColumnSchema): ColumnMapping {
  const { dueDate, completedDone, priorityFieldId: fieldId } = draft;
  const field = schema.priorityFields.find(({ id }) => id === fieldId);
  const fieldLevels = sortByLevel(field?.options.map(({ id }) => [id, draft.levels.get(id) ?? ""]) ?? []);
  const category = namedCategories(draft).filter(([, name]) => name);
  return {
    columns: Object.fromEntries([...draft.columns].flatMap(([id, status]) => (status ? [[id, status]] : []))),
    priority: fieldLevels ? { ...fieldLevels, fieldId } : sortByLevel(draft.labels),
    category: category.length > 0 ? Object.fromEntries(category) : null,
    dueDate,
    completedDone,
  };
}

/** `columnsRow` and its message depend on the tool. */
export function validateColumnMappingDraft(
  draft: ColumnMappingDraft,
  [columnsRow, noColumn]: readonly [row: string, message: string],
): MappingErrors {
  return {
    ...([...draft.columns.values()].every((status) => !status) && { [columnsRow]: t(noColumn) }),
    ...(namedCategories(draft).some(([, name]) => name.length > CATEGORY_NAME_MAX) && {
      category: t("Category names can be up to {{max}} characters.", { max: CATEGORY_NAME_MAX }),
    }),
  };
}
