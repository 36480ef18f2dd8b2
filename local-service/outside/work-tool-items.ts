import { dateTime } from "@shared/common/fields";
import type { AsanaMapping } from "@shared/integrations/work-tools/asana";
import type { NotionMapping } from "@shared/integrations/work-tools/notion";
import type { TrelloMapping } from "@shared/integrations/work-tools/trello";
import { type TaskPriority, taskPrioritySchema, taskStatusSchema } from "@shared/productivity/tasks";
import { z } from "zod";
import { Records } from "../records";

/** The entries in all work tools. Changing one here is like editing it in the tool. */
export const toolItems = new Records(
  "work-tool-items",
  z.object({
    id: z.string(),
    /** The database, board or project that contains the item. */
    sourceId: z.string(),
    title: z.string(),
    /** The other properties of a Notion page, by name. */
    values: z.record(z.string(), z.union([z.string(), z.boolean()])).default({}),
    /** The list of a Trello card, or the section of an Asana task. */
    column: z.string().nullable(),
    /** The ids of its labels, tags and chosen options. */
    marks: z.array(z.string()),
    /** A date, with or without a time. */
    due: z.string().nullable(),
    completed: z.boolean().default(false),
    archived: z.boolean().default(false),
    updatedAt: dateTime,
  }),
  { missing: "NOT_FOUND" },
);
export type ToolItem = z.infer<typeof toolItems.schema>;

/** The values for a task that a mapping takes from an item. They are compared to find out what has changed. */
export const readingSchema = z.object({
  title: z.string(),
  status: taskStatusSchema,
  dueDate: z.string().nullable(),
  priority: taskPrioritySchema.nullable(),
  category: z.string().nullable(),
});
export type Reading = z.infer<typeof readingSchema>;

const LEVELS = taskPrioritySchema.options;

const levelOf = (levels: Record<TaskPriority, string[]> | null, marks: readonly unknown[]) =>
  LEVELS.find((level) => levels?.[level].some((mark) => marks.includes(mark))) ?? null;

const textOf = (value: string | boolean | undefined) => (typeof value === "string" ? value : null);

/** These functions apply a tool's mapping to an item. They return why it is left out, if it is. */
export function readPage({ title, values }: ToolItem, mapping: NotionMapping): Reading | "noTitle" {
  const propertyValue = (ref: { property: string } | null) => (ref ? values[ref.property] : undefined);
  const { done } = mapping;
  const state = propertyValue(done);
  const group =
    done && done.kind !== "checkbox" && taskStatusSchema.options.find((one) => done[one].includes(String(state)));
  return title.trim()
    ? {
        title,
        status: group || (state === true ? "done" : "todo"),
        dueDate: textOf(propertyValue(mapping.dueDate)),
        priority: levelOf(mapping.priority, [propertyValue(mapping.priority)]),
        category: textOf(propertyValue(mapping.category)),
      }
    : "noTitle";
}

export const readCard = (item: ToolItem, { lists, dueCompleteDone, ...mapping }: TrelloMapping) =>
  item.archived
    ? "archived"
    : readColumnItem(item, { ...mapping, columns: lists, completedDone: dueCompleteDone }, "unmappedList");

export const readAsanaTask = (item: ToolItem, { sections, ...mapping }: AsanaMapping) =>
  readColumnItem(item, { ...mapping, columns: sections }, "unmappedSection");

interface ColumnMapping extends Pick<TrelloMapping, "priority" | "category" | "dueDate"> {
  columns: TrelloMapping["lists"];
  completedDone: boolean;
}

function readColumnItem<Unmapped extends string>(
  { title, column, marks, due, completed }: ToolItem,
  { columns, priority, category, dueDate, completedDone }: ColumnMapping,
  unmapped: Unmapped,
): Reading | Unmapped | "noTitle" {
  const status = columns[column ?? ""];
  if (!status) {
    return unmapped;
  }
  return title.trim()
    ? {
        title,
        status: completed && completedDone ? "done" : status,
        dueDate: dueDate ? due : null,
        priority: levelOf(priority, marks),
        category: marks.map((mark) => category?.[mark]).find(Boolean) ?? null,
      }
    : "noTitle";
}
