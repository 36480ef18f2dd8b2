import { z } from "zod";
import { carriesSomething, count, dateTime, id, trimmedText } from "../../common/fields";
import { lifeContextSchema } from "../../common/life-context";
import { taskPrioritySchema, taskStatusSchema } from "../../productivity/tasks";
import { addressHandshake, connectionHealthSchema, connectResponseSchema } from "../connect";

/** The id of the project, board or database that a new binding syncs with. */
export const sourceId = trimmedText(1, 64);

/** One version of an item in a conflict: either from the work tool or from its task. */
export const conflictSideSchema = z.object({
  title: z.string(),
  status: taskStatusSchema.nullable(),
  dueDate: z.string().nullable(),
  priority: taskPrioritySchema.nullable(),
  category: z.string().nullable(),
  editedAt: dateTime.nullable(),
});
export type ConflictSide = z.infer<typeof conflictSideSchema>;

/** The differences between the work tools: the name and additional fields of the records. */
interface WorkTool {
  name: string;
  /** The fields that describe the connected account. */
  account: z.ZodRawShape;
  /** The additional fields of the sign-in's callback. */
  credential: z.ZodRawShape;
  /** The fields that identify the synced project, board or database, in answers and in requests. */
  source: z.ZodRawShape;
  newSource: z.ZodRawShape;
  mapping: z.ZodType;
  importRow: z.ZodRawShape;
  /** The counts of found and skipped items in the preview of an import. */
  previewCounts: z.ZodRawShape;
  importMax: number;
  conflict: z.ZodRawShape;
  /** The count of items that no longer exist in the tool. */
  goneCount: z.ZodRawShape;
}

/** The records that all work tools share. */
export function workToolRecords<const Tool extends WorkTool>(tool: Tool) {
  // Keeps the exact type of each field. Reading `tool[field]` directly would give a wider type.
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
