/*
 * Defines the zod schemas for syncing Trello boards: the boards to choose from, a board's lists
 * and labels, the mapping onto tasks, and the records for connections, bindings, imports and
 * conflicts. Lists are mapped to statuses, and labels serve both priorities and categories. The
 * finished mapping goes into `workToolRecords`, whose schemas are exported under Trello names at
 * the end.
 */
import { z } from "zod";
import { count, id, text, webAddress } from "../../common/fields";
import { idMappings, priorityValues, repeats, toolId } from "./mapping";
import { conflictSideSchema, sourceId, workToolRecords } from "./work-tool";

export const TRELLO_IMPORT_MAX_CARDS = 500;
export const TRELLO_BINDING_MAX = 20;

/**
 * Unlike the ids, a token is not trimmed: a leading blank fails the pattern instead of being
 * removed.
 */
export const trelloTokenSchema = text(16, 512).regex(/^[A-Za-z0-9_-]*$/, { error: "Invalid Trello token" });
export const trelloIdSchema = toolId("Invalid Trello id");

export const trelloBoardSchema = z.object({ boardId: z.string(), name: z.string(), bound: z.boolean() });
export type TrelloBoard = z.infer<typeof trelloBoardSchema>;
export const trelloBoardsResponseSchema = z.object({ boards: z.array(trelloBoardSchema) });

export const trelloBoardListSchema = z.object({ id: z.string(), name: z.string() });
export const trelloBoardLabelSchema = z.object({ id: z.string(), name: z.string(), color: z.string().nullable() });

export const trelloBoardSchemaSchema = z.object({
  boardId: z.string(),
  name: z.string(),
  lists: z.array(trelloBoardListSchema),
  labels: z.array(trelloBoardLabelSchema),
});
export type TrelloBoardSchema = z.infer<typeof trelloBoardSchemaSchema>;

/**
 * The same id rule serves as the record key for lists and labels and as the item of the priority
 * lists. A key such as "a.b" is reported with the rule's own message, "Invalid Trello id".
 */
const { statuses, categories, priorities } = idMappings(trelloIdSchema, {
  none: "Map at least one list",
  statuses: "Too many lists",
  categories: "Too many labels",
});

/**
 * Holds only the four lists of label ids, with no id of a field, because labels belong directly to
 * the board.
 */
export const trelloPriorityMappingSchema = z.object(priorities);

/**
 * Ids are trimmed before the comparison, so high ["x"] and low [" x "] give two values but one
 * distinct value and fail. A label may still be both a priority and a category, because only the
 * priority lists are compared with each other.
 */
export const trelloMappingSchema = z
  .strictObject({
    lists: statuses,
    priority: trelloPriorityMappingSchema.nullable(),
    category: categories.nullable(),
    dueDate: z.boolean(),
    dueCompleteDone: z.boolean(),
  })
  .refine(({ priority }) => priority === null || !repeats(priorityValues(priority)), {
    path: ["priority"],
    error: "A label cannot map to two priorities",
  });
export type TrelloMapping = z.infer<typeof trelloMappingSchema>;

/**
 * The suggestion is either null or a complete mapping with at least one list.
 */
export const trelloBoardSchemaResponseSchema = z.object({
  schema: trelloBoardSchemaSchema,
  suggestedMapping: trelloMappingSchema.nullable(),
});

export const trelloImportSkippedSchema = z.object({ archived: count, unmappedList: count, noTitle: count });

export const trelloRecords = workToolRecords({
  name: "trello",
  account: { memberId: z.string(), memberName: z.string() },
  credential: { token: trelloTokenSchema },
  source: { boardId: z.string() },
  newSource: { boardId: sourceId },
  mapping: trelloMappingSchema,
  importRow: { cardId: z.string() },
  previewCounts: { totalCards: count, skipped: trelloImportSkippedSchema },
  importMax: TRELLO_IMPORT_MAX_CARDS,
  conflict: { bindingId: id, cardId: z.string(), cardUrl: webAddress, trello: conflictSideSchema },
  goneCount: { archived: count },
});

/**
 * The create request fills in "import_only" and "newest_wins" when they are left out. The update
 * request has no defaults, so changing one field can't silently reset the direction or the
 * conflict policy.
 */
export const {
  connection: trelloConnectionSchema,
  teamConnection: trelloTeamConnectionSchema,
  status: trelloStatusResponseSchema,
  teamStatus: trelloTeamConnectionStatusResponseSchema,
  connectRequest: trelloConnectRequestSchema,
  connectResponse: trelloConnectResponseSchema,
  completeRequest: trelloCompleteRequestSchema,
  direction: trelloDirectionSchema,
  conflictPolicy: trelloConflictPolicySchema,
  binding: trelloBindingSchema,
  bindings: trelloBindingsResponseSchema,
  createBinding: createTrelloBindingRequestSchema,
  updateBinding: updateTrelloBindingRequestSchema,
  importRow: trelloImportRowSchema,
  importPreview: trelloImportPreviewResponseSchema,
  importResult: trelloImportResponseSchema,
  syncResult: trelloSyncResultSchema,
  conflict: trelloConflictSchema,
  conflicts: trelloConflictsResponseSchema,
  resolution: trelloResolutionSchema,
  resolveConflict: resolveTrelloConflictRequestSchema,
  resolvedConflict: trelloConflictResolveResponseSchema,
} = trelloRecords;

export type TrelloConnection = z.infer<typeof trelloConnectionSchema>;
export type TrelloBinding = z.infer<typeof trelloBindingSchema>;
export type TrelloConflict = z.infer<typeof trelloConflictSchema>;
export type TrelloImportPreviewResponse = z.infer<typeof trelloImportPreviewResponseSchema>;
