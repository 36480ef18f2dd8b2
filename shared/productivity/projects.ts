/*
 * Schemas, types and labels for personal and team projects. Both kinds are read through one record
 * schema, but their requests differ: the team versions start from the personal ones, drop or add
 * fields, and are then wrapped in the shared rules for sharing and access. The types of creation
 * requests describe the input before parsing, so fields with defaults stay optional for callers.
 */
import { z } from "zod";
import { color, dateTime, id, position, webAddress } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import { optionalBooleanQuerySchema } from "../common/query-flags";
import {
  accessFields,
  refineTeamProjectAccessRequest,
  refineTeamProjectAccessUpdate,
  refineTeamSharingRequest,
  refineTeamSharingUpdate,
  sharingFields,
  teamProjectAccessRequestFieldsSchema,
  teamSharingRequestFieldsSchema,
} from "../common/sharing";
import { msg } from "../i18n/msg";
import { itemText } from "./owned-items";
import { figmaLinkSchema } from "./task-links";

export const projectStatusSchema = z.enum(["active", "completed", "archived"]);
export type ProjectStatus = z.infer<typeof projectStatusSchema>;

/**
 * The `Record` type makes the compiler demand a label for each status, so adding a status without
 * one doesn't compile.
 */
export const PROJECT_STATUS_LABELS: Readonly<Record<ProjectStatus, string>> = {
  active: msg("Active"),
  completed: msg("Completed"),
  archived: msg("Archived"),
};

export const projectHealthSchema = z.enum(["on_track", "at_risk", "off_track", "on_hold", "complete"]);
export type ProjectHealth = z.infer<typeof projectHealthSchema>;

export const PROJECT_HEALTH_LABELS: Readonly<Record<ProjectHealth, string>> = {
  on_track: msg("On track"),
  at_risk: msg("At risk"),
  off_track: msg("Off track"),
  on_hold: msg("On hold"),
  complete: msg("Complete"),
};

/** Who in the company can see a team's project. */
export const projectOrgVisibilitySchema = z.enum(["team", "department", "company"]);

/**
 * Missing `figmaLinks` are read as an empty list. `teamId` may be null but must be present, as it
 * has no default here.
 */
export const projectSchema = z.object({
  id,
  userId: id,
  title: z.string(),
  description: z.string().nullable(),
  color: z.string(),
  lifeContext: lifeContextSchema,
  status: projectStatusSchema,
  archivedAt: dateTime.nullable(),
  health: projectHealthSchema.nullish(),
  orgVisibility: projectOrgVisibilitySchema.nullish(),
  teamId: id.nullable(),
  ...sharingFields,
  ...accessFields,
  position,
  figmaLinks: z.array(figmaLinkSchema).default([]),
  url: webAddress.optional(),
  createdAt: dateTime,
  updatedAt: dateTime,
});
export type Project = z.infer<typeof projectSchema>;

export const projectListResponseSchema = z.object({ projects: z.array(projectSchema) });

/**
 * Without a `status` the project starts as active. A missing `position` stays missing, so whoever
 * handles the request has to choose one.
 */
export const createProjectRequestSchema = z.object({
  title: itemText.title,
  description: itemText.description.optional(),
  color,
  lifeContext: lifeContextSchema,
  status: projectStatusSchema.default("active"),
  position: position.optional(),
});
export type CreateProjectRequest = z.input<typeof createProjectRequestSchema>;

/**
 * The fields carry no defaults, so parsing returns just what was sent. Life context, team and
 * health are not among them: Zod strips those keys, and a request that contains them still passes.
 */
export const updateProjectRequestSchema = z
  .object({
    ...itemText,
    color,
    status: projectStatusSchema,
    position,
    orgVisibility: projectOrgVisibilitySchema.nullable(),
    ...sharingFields,
    ...accessFields,
  })
  .partial();

/**
 * The shape is completed first and wrapped afterwards, because the rules compare fields that
 * `extend` has just added. The life context is omitted, so a team request that sends one has it
 * removed.
 */
export const createTeamProjectRequestSchema = refineTeamProjectAccessRequest(
  refineTeamSharingRequest(
    createProjectRequestSchema.omit({ lifeContext: true }).extend({
      orgVisibility: projectOrgVisibilitySchema.nullish(),
      templateId: id.optional(),
      ...teamSharingRequestFieldsSchema.shape,
      ...teamProjectAccessRequestFieldsSchema.shape,
    }),
  ),
);

/**
 * Uses the update variants of the rules, which have to cope with requests where most fields are
 * missing.
 */
export const updateTeamProjectRequestSchema = refineTeamProjectAccessUpdate(
  refineTeamSharingUpdate(updateProjectRequestSchema),
);

/**
 * The key is required but may be null, so a project can be left without a health value, while an
 * empty request is refused.
 */
export const updateProjectHealthRequestSchema = z.object({ health: projectHealthSchema.nullable() });

export const listProjectsQuerySchema = z.object({
  lifeContext: lifeContextSchema,
  status: projectStatusSchema.optional(),
  includeArchived: optionalBooleanQuerySchema,
});
/**
 * Keeps the status and archive filters in step with the personal list.
 */
export const listTeamProjectsQuerySchema = listProjectsQuerySchema.omit({ lifeContext: true });

/** Without `cascade`, the project's tasks are kept and no longer belong to a project. */
export const deleteProjectQuerySchema = z.object({ cascade: z.literal("delete").optional() });
