import { z } from "zod";
import { carriesSomething, count, dateTime, id, trimmedText } from "../../common/fields";
import { lifeContextSchema } from "../../common/life-context";
import { taskPrioritySchema, taskStatusSchema } from "../../productivity/tasks";
import { addressHandshake, connectionHealthSchema, connectResponseSchema } from "../connect";

/** How a new binding names what it follows. */
export const sourceId = trimmedText(1, 64);

/** One side of a conflict: an item as the work tool has it, or its task. */
export const conflictSideSchema = z.object({
  title: z.string(),
  status: taskStatusSchema.nullable(),
  dueDate: z.string().nullable(),
  priority: taskPrioritySchema.nullable(),
  category: z.string().nullable(),
  editedAt: dateTime.nullable(),
});
export type ConflictSide = z.infer<typeof conflictSideSchema>;

/** What sets one work tool apart: its name and the fields that only its records have. */
interface WorkTool {
  name: string;
  /** Who is connected. */
  account: z.ZodRawShape;
  /** What the callback of its sign-in carries. */
  credential: z.ZodRawShape;
  /** What a binding follows, as it is told and as it is asked for. */
  source: z.ZodRawShape;
  newSource: z.ZodRawShape;
  mapping: z.ZodType;
  importRow: z.ZodRawShape;
  /** The import preview's counts of all items and of those left out. */
  previewCounts: z.ZodRawShape;
  importMax: number;
  conflict: z.ZodRawShape;
  /** The sync's count of items that are gone from the tool. */
  goneCount: z.ZodRawShape;
}

/** The records that all work tools share. */
export function workToolRecords<const Tool extends WorkTool>(tool: Tool) {
  // Keeps each field's own type, which reading it from `tool` would widen.
  const own = <Field extends keyof Tool>(field: Field): Tool[Field] => tool[field];
  const name = own("name");

  const account = { ...own("account"), health: connectionHealthSchema, connectedAt: dateTime };
  const connection = z.object(account);
  const teamConnection = z.object({
    ...account,
    connectedBy: z.object({ id: z.string(), username: z.string() }).nullable(),
  });

  const direction = z.enum(["import_only", "two_way"]);
  const conflictPolicy = z.literal(["newest_wins", `${name}_wins`, "tarnivex_wins", "ask"]);
  const resolution = z.literal(["keep_tarnivex", `keep_${name}`]);

  const mapping = own("mapping");
  const binding = z.object({
    id,
    name: z.string(),
    ...own("source"),
    lifeContext: lifeContextSchema,
    projectId: id.nullable(),
    syncEnabled: z.boolean(),
    direction,
    conflictPolicy,
    mapping,
    linkedCount: count,
    conflictCount: count,
    lastFullSyncAt: dateTime.nullable(),
    lastSyncError: z.string().nullable(),
    createdAt: dateTime,
  });

  const importRow = z.object({
    ...own("importRow"),
    title: z.string(),
    done: z.boolean().nullable(),
    dueDate: z.string().nullable(),
    priority: z.string().nullable(),
    category: z.string().nullable(),
    alreadyLinked: z.boolean(),
  });

  const conflict = z.object({
    linkId: id,
    taskId: id,
    taskTitle: z.string(),
    ...own("conflict"),
    detectedAt: dateTime,
    tarnivex: conflictSideSchema,
  });

  return {
    connection,
    teamConnection,
    status: z.object({ connection: connection.nullable() }),
    teamStatus: z.object({ connection: teamConnection.nullable() }),
    connectRequest: addressHandshake.connectRequest,
    connectResponse: connectResponseSchema,
    completeRequest: addressHandshake.completeRequest(own("credential")),

    direction,
    conflictPolicy,
    binding,
    bindings: z.object({ bindings: z.array(binding) }),
    createBinding: z.strictObject({
      ...own("newSource"),
      lifeContext: lifeContextSchema.optional(),
      projectId: id.nullish(),
      direction: direction.default("import_only"),
      conflictPolicy: conflictPolicy.default("newest_wins"),
      mapping,
    }),
    updateBinding: z
      .strictObject({
        projectId: id.nullish(),
        syncEnabled: z.boolean().optional(),
        direction: direction.optional(),
        conflictPolicy: conflictPolicy.optional(),
        mapping: z.optional(mapping),
      })
      .refine(carriesSomething, { error: "Nothing to update" }),

    importRow,
    importPreview: z.object({
      ...own("previewCounts"),
      wouldImport: count,
      alreadyLinked: count,
      unmatchedCategories: z.array(z.string()),
      truncated: z.boolean(),
      limit: z.int().min(1).default(tool.importMax),
      sample: z.array(importRow),
    }),
    importResult: z.object({
      importedCount: count,
      skippedCount: count,
      taskIds: z.array(id),
      truncated: z.boolean(),
    }),
    syncResult: z.object({
      created: count,
      updated: count,
      ...own("goneCount"),
      conflicts: count,
      unchanged: count,
      truncated: z.boolean(),
    }),

    conflict,
    conflicts: z.object({ conflicts: z.array(conflict) }),
    resolution,
    resolveConflict: z.strictObject({ resolution }),
    resolvedConflict: z.object({ linkId: id, resolution, outcome: z.enum(["applied", "queued"]) }),
  };
}
