/*
 * Defines the zod schemas for syncing Notion data sources: the paged list to choose from, the
 * properties of one source, the mapping onto tasks, and the records for connections, bindings,
 * imports and conflicts. Properties and options are mapped by name, not by id, so the mapping has
 * its own option lists instead of those from `idMappings`. It passes through `workToolRecords`
 * into bindings and their requests, and the resulting schemas are exported under Notion names.
 */
import { z } from "zod";
import { count, text, trimmedText, webAddress } from "../../common/fields";
import { authorizationCode } from "../connect";
import { priorityShape, priorityValues, repeats } from "./mapping";
import { conflictSideSchema, sourceId, workToolRecords } from "./work-tool";

export const NOTION_IMPORT_MAX_ROWS = 500;
export const NOTION_BINDING_MAX = 20;

/**
 * Shared by the list entry and the detailed schema, so both identify a source in the same way;
 * `databaseId` may be null, `dataSourceId` may not.
 */
const source = { dataSourceId: z.string(), databaseId: z.string().nullable(), name: z.string() };

export const notionDatabasesQuerySchema = z.object({ cursor: text(1, 200).optional() });

export const notionDatabaseSchema = z.object({ ...source, bound: z.boolean() });
export type NotionDatabase = z.infer<typeof notionDatabaseSchema>;
export const notionDatabasesResponseSchema = z.object({
  databases: z.array(notionDatabaseSchema),
  nextCursor: z.string().nullable(),
});

export const notionSchemaPropertySchema = z.object({
  name: z.string(),
  type: z.string(),
  options: z.array(z.string()),
});
export type NotionSchemaProperty = z.infer<typeof notionSchemaPropertySchema>;

export const notionDataSourceSchemaSchema = z.object({ ...source, properties: z.array(notionSchemaPropertySchema) });
export type NotionDataSourceSchema = z.infer<typeof notionDataSourceSchemaSchema>;

const property = trimmedText(1, 200);
const propertyRefSchema = z.object({ property });
/**
 * Zod schemas are immutable, so `options.min(1)` below makes a stricter copy and leaves this one
 * open to empty lists.
 */
const options = z.array(trimmedText(1, 200)).max(20);
const optionKind = z.enum(["status", "select"]);

export const notionDoneMappingSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("checkbox"), property }),
  z.object({ kind: optionKind, property, todo: options.min(1), inprogress: options, done: options.min(1) }),
]);
export const notionPriorityMappingSchema = z.object({ kind: optionKind, property, ...priorityShape(options) });

/** Compares option names without regard to upper and lower case. */
const sameOptionTwice = (values: readonly string[]) => repeats(values.map((value) => value.toLowerCase()));

export const notionMappingSchema = z
  .strictObject({
    title: propertyRefSchema,
    done: notionDoneMappingSchema.nullable(),
    dueDate: propertyRefSchema.nullable(),
    priority: notionPriorityMappingSchema.nullable(),
    category: propertyRefSchema.nullable(),
  })
  .refine(
    ({ done }) =>
      done === null || done.kind === "checkbox" || !sameOptionTwice([...done.todo, ...done.inprogress, ...done.done]),
    { path: ["done"], error: "An option cannot map to two statuses" },
  )
  .refine(({ priority }) => priority === null || !sameOptionTwice(priorityValues(priority)), {
    path: ["priority"],
    error: "An option cannot map to two priorities",
  });
export type NotionMapping = z.infer<typeof notionMappingSchema>;

export const notionDataSourceSchemaResponseSchema = z.object({
  schema: notionDataSourceSchemaSchema,
  suggestedMapping: notionMappingSchema.nullable(),
});

/**
 * A new binding names only the data source, while a stored binding also carries `workspaceId` and
 * `databaseId`. The create request is strict, so sending those two fields makes it fail.
 */
export const notionRecords = workToolRecords({
  name: "notion",
  account: { workspaceId: z.string(), workspaceName: z.string() },
  credential: authorizationCode,
  source: { workspaceId: z.string(), databaseId: z.string().nullable(), dataSourceId: z.string() },
  newSource: { dataSourceId: sourceId },
  mapping: notionMappingSchema,
  importRow: { pageId: z.string() },
  previewCounts: { totalRows: count, skippedNoTitle: count },
  importMax: NOTION_IMPORT_MAX_ROWS,
  conflict: { notionPageId: z.string(), notionUrl: webAddress, notion: conflictSideSchema },
  goneCount: { archived: count },
});

/**
 * The name "notion" shapes two of these: the conflict policy accepts "notion_wins" and the
 * resolution accepts "keep_notion", each beside the values shared by the tools.
 */
export const {
  connection: notionConnectionSchema,
  teamConnection: notionTeamConnectionSchema,
  status: notionStatusResponseSchema,
  teamStatus: notionTeamConnectionStatusResponseSchema,
  connectRequest: notionConnectRequestSchema,
  connectResponse: notionConnectResponseSchema,
  completeRequest: notionCompleteRequestSchema,
  direction: notionDirectionSchema,
  conflictPolicy: notionConflictPolicySchema,
  binding: notionBindingSchema,
  bindings: notionBindingsResponseSchema,
  createBinding: createNotionBindingRequestSchema,
  updateBinding: updateNotionBindingRequestSchema,
  importRow: notionImportRowSchema,
  importPreview: notionImportPreviewResponseSchema,
  importResult: notionImportResponseSchema,
  syncResult: notionSyncResultSchema,
  conflict: notionConflictSchema,
  conflicts: notionConflictsResponseSchema,
  resolution: notionResolutionSchema,
  resolveConflict: resolveNotionConflictRequestSchema,
  resolvedConflict: notionConflictResolveResponseSchema,
} = notionRecords;

export type NotionConnection = z.infer<typeof notionConnectionSchema>;
export type NotionBinding = z.infer<typeof notionBindingSchema>;
export type NotionConflict = z.infer<typeof notionConflictSchema>;
/**
 * Inferred from the parsed output, so `limit` is a number here even when the input leaves it out.
 */
export type NotionImportPreviewResponse = z.infer<typeof notionImportPreviewResponseSchema>;
