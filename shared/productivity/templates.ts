import { z } from "zod";
import { clockTime, color, dateTime, id, position, tags, text } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import { limitQuerySchema, uuidCursorQuerySchema } from "../common/paging";
import { optionalBooleanQuerySchema } from "../common/query-flags";
import {
  refineTeamSharingRequest,
  refineTeamSharingUpdate,
  sharedWithUserIdsSchema,
  sharingFields,
  taskVisibilitySchema,
  teamSharingRequestFieldsSchema,
} from "../common/sharing";
import { itemText } from "./owned-items";
import { taskCategoryIdSchema, taskPrioritySchema } from "./tasks";

export const templateScopeSchema = z.enum(["personal", "team", "company"]);
export const templateKindSchema = z.enum(["task", "routine", "project"]);
export type TemplateKind = z.infer<typeof templateKindSchema>;

const { title } = itemText;
const description = itemText.description.optional();
const priority = taskPrioritySchema.default("medium");
const category = taskCategoryIdSchema.nullish();

// The content of templates in the service's format. The format for the interface is in `template-content.ts`.

export const templateSubtaskPayloadSchema = z.object({ text: text(1, 500), order: position });

export const templateTaskPayloadSchema = z.object({
  taskTitle: title,
  taskDescription: description,
  category,
  priority,
  tags: tags.default([]),
  subtasks: z.array(templateSubtaskPayloadSchema).default([]),
  defaultDueOffsetDays: z.int().min(0).max(365).nullish(),
});

export const templateRoutineStepPayloadSchema = z.object({ text: text(1, 200), order: position });

export const templateRoutinePayloadSchema = z.object({
  routineTitle: title,
  timeOfDay: clockTime,
  steps: z.array(templateRoutineStepPayloadSchema).default([]),
});

export const templateProjectTaskPayloadSchema = z.object({ taskTitle: title, category, priority, order: position });

export const templateProjectPayloadSchema = z.object({
  projectTitle: title,
  projectDescription: description,
  projectColor: color,
  taskTemplates: z.array(templateProjectTaskPayloadSchema).default([]),
  routineTemplates: z.array(templateRoutinePayloadSchema).default([]),
});

const payload = z.record(z.string(), z.unknown());

export const templateSchema = z.object({
  id,
  userId: id,
  teamId: id.nullable(),
  rootTeamId: id.nullish(),
  scope: templateScopeSchema.default("personal"),
  isStandard: z.boolean().default(false),
  kind: templateKindSchema,
  title: z.string(),
  description: z.string().nullable(),
  lifeContext: lifeContextSchema,
  payload,
  sourceEntityId: id.nullable(),
  position,
  visibility: taskVisibilitySchema.nullish(),
  sharedWithUserIds: sharedWithUserIdsSchema.optional(),
  createdAt: dateTime,
  updatedAt: dateTime,
});
export type Template = z.infer<typeof templateSchema>;

export const templateListResponseSchema = z.object({ templates: z.array(templateSchema) });

export const createTemplateRequestSchema = z.object({
  kind: templateKindSchema,
  title,
  description,
  lifeContext: lifeContextSchema,
  payload,
  sourceEntityId: id.nullish(),
  position: position.optional(),
});
export type CreateTemplateRequest = z.input<typeof createTemplateRequestSchema>;

export const updateTemplateRequestSchema = z.object({ ...itemText, payload, position }).partial();

export const createTeamTemplateRequestSchema = refineTeamSharingRequest(
  createTemplateRequestSchema.omit({ lifeContext: true }).extend(teamSharingRequestFieldsSchema.shape),
);

export const updateTeamTemplateRequestSchema = refineTeamSharingUpdate(
  updateTemplateRequestSchema.extend(sharingFields),
);

export const listTemplatesQuerySchema = z.object({
  lifeContext: lifeContextSchema,
  kind: templateKindSchema.optional(),
});
export const listTeamTemplatesQuerySchema = listTemplatesQuerySchema.omit({ lifeContext: true });

export const applyTemplateRequestSchema = z.object({
  /** Values that replace those of the template. */
  overrides: payload.optional(),
  /** The project to which the new tasks are added. */
  projectId: id.nullish(),
});

/** The created items are shared in this way. */
export const applyTeamTemplateRequestSchema = refineTeamSharingRequest(
  applyTemplateRequestSchema.extend(teamSharingRequestFieldsSchema.shape),
);

export const applyTemplateResponseSchema = z.object({
  createdIds: z.object({
    projectId: id.nullish(),
    taskIds: z.array(id).default([]),
    routineIds: z.array(id).default([]),
  }),
});

/** Copies a template to a company's gallery. */
export const publishCompanyTemplateRequestSchema = z.object({
  isStandard: z.boolean().default(false),
  title: title.optional(),
  description,
  rootTeamId: id.optional(),
});

export const listCompanyTemplatesQuerySchema = z.object({
  kind: templateKindSchema.optional(),
  standardOnly: optionalBooleanQuerySchema,
  cursor: uuidCursorQuerySchema,
  limit: limitQuerySchema(50, 100),
});

export const orgTemplateVersionSummarySchema = z.object({
  id,
  templateId: id,
  version: z.int().min(1),
  publishedByUserId: id,
  createdAt: dateTime,
});
