/*
 * Defines the zod schemas for syncing Asana projects: the workspaces and projects to choose from,
 * a project's structure, the mapping onto tasks, and the records for connections, bindings,
 * imports and conflicts. Ids that come in with a mapping are trimmed and checked, while ids and
 * names in answers are plain strings. The mapping schema is built first and handed to
 * `workToolRecords`, which uses it in stored bindings and in the requests that create or change
 * them. The schemas it returns are then exported under Asana names.
 */
import { z } from "zod";
import { count, id, text, webAddress } from "../../common/fields";
import { idMappings, priorityValues, repeats, toolId } from "./mapping";
import { conflictSideSchema, sourceId, workToolRecords } from "./work-tool";

/**
 * Becomes the default of `limit` in the import preview, so a preview parsed without a limit gets
 * 2000.
 */
export const ASANA_IMPORT_MAX_TASKS = 2000;
export const ASANA_BINDING_MAX = 20;

/**
 * The pattern also matches an empty string, so it judges only the characters and leaves the length
 * to `text`.
 */
export const asanaAuthCodeSchema = text(8, 1024).regex(/^[A-Za-z0-9._~+/=-]*$/, {
  error: "Invalid Asana authorization code",
});
/**
 * Trims before it checks the pattern, so " 12 " becomes "12" and ids that differ only in outer
 * blanks count as the same.
 */
export const asanaGidSchema = toolId("Invalid Asana gid");

const named = { gid: z.string(), name: z.string() };
const colored = { ...named, color: z.string().nullable() };

export const asanaWorkspaceSchema = z.object(named);
export type AsanaWorkspace = z.infer<typeof asanaWorkspaceSchema>;
export const asanaWorkspacesResponseSchema = z.object({ workspaces: z.array(asanaWorkspaceSchema) });

const project = { projectGid: z.string(), workspaceGid: z.string(), name: z.string() };

export const asanaProjectSchema = z.object({ ...project, bound: z.boolean() });
export type AsanaProject = z.infer<typeof asanaProjectSchema>;
export const asanaProjectsResponseSchema = z.object({ projects: z.array(asanaProjectSchema) });

export const asanaProjectSectionSchema = z.object(named);
export const asanaEnumOptionSchema = z.object(colored);
export const asanaPriorityFieldSchema = z.object({ ...named, options: z.array(asanaEnumOptionSchema) });
export const asanaProjectTagSchema = z.object(colored);

/**
 * The first "Schema" in the name is the project's own structure, which a mapping refers to by gid;
 * the second is the zod schema.
 */
export const asanaProjectSchemaSchema = z.object({
  ...project,
  sections: z.array(asanaProjectSectionSchema),
  priorityFields: z.array(asanaPriorityFieldSchema),
  tags: z.array(asanaProjectTagSchema),
});
export type AsanaProjectSchema = z.infer<typeof asanaProjectSchemaSchema>;

/**
 * `statuses` needs 1 to 100 sections, `categories` takes up to 50 tags and may be empty, and
 * `priorities` holds four lists of up to 50 gids.
 */
const { statuses, categories, priorities } = idMappings(asanaGidSchema, {
  none: "Map at least one section",
  statuses: "Too many sections",
  categories: "Too many tags",
});

export const asanaPriorityMappingSchema = z.object({ fieldGid: asanaGidSchema, ...priorities });

/**
 * Record keys are unique by nature, so a section or tag can't be mapped twice, but the four
 * priority lists need a check across them. With urgent ["1"] and high [" 1 "], trimming gives two
 * values and one distinct value, so the mapping fails. Unknown keys are rejected too.
 */
export const asanaMappingSchema = z
  .strictObject({
    sections: statuses,
    priority: asanaPriorityMappingSchema.nullable(),
    category: categories.nullable(),
    dueDate: z.boolean(),
    completedDone: z.boolean(),
  })
  .refine(({ priority }) => priority === null || !repeats(priorityValues(priority)), {
    path: ["priority"],
    error: "An option cannot map to two priorities",
  });
export type AsanaMapping = z.infer<typeof asanaMappingSchema>;

/**
 * A suggestion must pass the full mapping rules, so one without any section is invalid and has to
 * be null.
 */
export const asanaProjectSchemaResponseSchema = z.object({
  schema: asanaProjectSchemaSchema,
  suggestedMapping: asanaMappingSchema.nullable(),
});

/** By default, completed tasks are not imported. */
export const asanaImportOptionsSchema = z.strictObject({ includeCompleted: z.boolean().default(false) }).prefault({});

export const asanaImportSkippedSchema = z.object({ completed: count, unmappedSection: count, noTitle: count });

/** `taskGid` and `projectGid` are ids in Asana, `taskId` and `projectId` are ids in Tarnivex. */
export const asanaRecords = workToolRecords({
  name: "asana",
  account: { asanaUserGid: z.string(), asanaUserName: z.string() },
  credential: { code: asanaAuthCodeSchema },
  source: { workspaceGid: z.string(), projectGid: z.string() },
  newSource: { workspaceGid: sourceId, projectGid: sourceId },
  mapping: asanaMappingSchema,
  importRow: { taskGid: z.string() },
  previewCounts: { totalTasks: count, skipped: asanaImportSkippedSchema },
  importMax: ASANA_IMPORT_MAX_TASKS,
  conflict: { bindingId: id, taskGid: z.string(), taskUrl: webAddress, asana: conflictSideSchema },
  goneCount: { removed: count },
});

export const {
  connection: asanaConnectionSchema,
  teamConnection: asanaTeamConnectionSchema,
  status: asanaStatusResponseSchema,
  teamStatus: asanaTeamConnectionStatusResponseSchema,
  connectRequest: asanaConnectRequestSchema,
  connectResponse: asanaConnectResponseSchema,
  completeRequest: asanaCompleteRequestSchema,
  direction: asanaDirectionSchema,
  conflictPolicy: asanaConflictPolicySchema,
  binding: asanaBindingSchema,
  bindings: asanaBindingsResponseSchema,
  createBinding: createAsanaBindingRequestSchema,
  updateBinding: updateAsanaBindingRequestSchema,
  importRow: asanaImportRowSchema,
  importPreview: asanaImportPreviewResponseSchema,
  importResult: asanaImportResponseSchema,
  syncResult: asanaSyncResultSchema,
  conflict: asanaConflictSchema,
  conflicts: asanaConflictsResponseSchema,
  resolution: asanaResolutionSchema,
  resolveConflict: resolveAsanaConflictRequestSchema,
  resolvedConflict: asanaConflictResolveResponseSchema,
} = asanaRecords;

export type AsanaConnection = z.infer<typeof asanaConnectionSchema>;
export type AsanaBinding = z.infer<typeof asanaBindingSchema>;
export type AsanaConflict = z.infer<typeof asanaConflictSchema>;
export type AsanaImportPreviewResponse = z.infer<typeof asanaImportPreviewResponseSchema>;
