/*
 * Describes a search over several kinds of records: the query, and a reply whose results are told
 * apart by `type`. `hit` builds the fields that the kinds share, and each result schema extends
 * them with its own ids. The union reads `type` to choose the schema that checks a result. A new
 * kind therefore needs an entry in the enum, a schema of its own and a place in the union.
 */
import { z } from "zod";
import { id, text } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import { limitQuerySchema } from "../common/paging";
import { githubItemSchema } from "./task-links";

export const globalSearchResultTypeSchema = z.enum([
  "task",
  "project",
  "note",
  "team",
  "person",
  "message",
  "goal",
  "habit",
  "routine",
  "recurring_task",
  "template",
]);
export type GlobalSearchResultType = z.infer<typeof globalSearchResultTypeSchema>;

/** The GitHub issue or pull request that matched the search. */
export const globalSearchGithubLinkMatchSchema = githubItemSchema.pick({
  repoFullName: true,
  number: true,
  kind: true,
  state: true,
});
export type GlobalSearchGithubLinkMatch = z.infer<typeof globalSearchGithubLinkMatchSchema>;

/**
 * Generic, so that `type` keeps its exact literal, such as "task", and checking it narrows a
 * result to one kind.
 */
const hit = <Type extends GlobalSearchResultType>(type: Type) =>
  z.object({ type: z.literal(type), title: z.string(), snippet: z.string().nullable() });

const lifeContext = lifeContextSchema.optional();
/**
 * May be null but not missing. Tasks and projects loosen this with `optional()`; a goal without
 * the field is refused.
 */
const teamId = id.nullable();

export const globalSearchTaskResultSchema = hit("task").extend({
  id,
  lifeContext,
  teamId: teamId.optional(),
  matchedGithubLink: globalSearchGithubLinkMatchSchema.optional(),
});
export const globalSearchProjectResultSchema = hit("project").extend({ id, lifeContext, teamId: teamId.optional() });
export const globalSearchNoteResultSchema = hit("note").extend({ id, lifeContext });
export const globalSearchTeamResultSchema = hit("team").extend({ id, lifeContext, teamId: id });
/**
 * Replaces the shared `snippet`, so a person with any text there is refused.
 */
export const globalSearchPersonResultSchema = hit("person").extend({ id, snippet: z.null(), username: z.string() });
export const globalSearchMessageResultSchema = hit("message").extend({ id, teamId: id, channelId: id });
/**
 * From here on the id has a name of its own for each kind, so code must look at `type` before it
 * can read the id.
 */
export const globalSearchGoalResultSchema = hit("goal").extend({ goalId: id, teamId });
export const globalSearchHabitResultSchema = hit("habit").extend({ habitId: id, teamId });
export const globalSearchRoutineResultSchema = hit("routine").extend({ routineId: id, teamId });
export const globalSearchRecurringTaskResultSchema = hit("recurring_task").extend({
  recurringTaskId: id,
  lifeContext,
  teamId,
});
export const globalSearchTemplateResultSchema = hit("template").extend({ templateId: id, lifeContext, teamId });

export const globalSearchResultSchema = z.discriminatedUnion("type", [
  globalSearchTaskResultSchema,
  globalSearchProjectResultSchema,
  globalSearchNoteResultSchema,
  globalSearchTeamResultSchema,
  globalSearchPersonResultSchema,
  globalSearchMessageResultSchema,
  globalSearchGoalResultSchema,
  globalSearchHabitResultSchema,
  globalSearchRoutineResultSchema,
  globalSearchRecurringTaskResultSchema,
  globalSearchTemplateResultSchema,
]);
export type GlobalSearchResult = z.infer<typeof globalSearchResultSchema>;

/**
 * A single result of an unknown kind makes the whole reply fail to parse.
 */
export const globalSearchResponseSchema = z.object({ results: z.array(globalSearchResultSchema) });

/** A list of kinds, separated by commas. Only the service validates them. */
const kindsText = z
  .string()
  .transform((kinds) => (kinds.includes(",") ? kinds.split(",").map((kind) => kind.trim()) : [kinds]));

/**
 * `types` is tried as a list first, then as text: "task, note" becomes two kinds and "task" a list
 * of one. A list with an unknown kind fails both ways, since it is not a string.
 */
export const globalSearchQuerySchema = z.object({
  q: text(1, 200),
  lifeContext: lifeContextSchema.optional(),
  limit: limitQuerySchema(25, 50),
  types: z.union([z.array(globalSearchResultTypeSchema), kindsText]).optional(),
});
/**
 * The input type is what a caller writes, before defaults and transforms, so `types` may still be
 * a string.
 */
export type GlobalSearchQuery = z.input<typeof globalSearchQuerySchema>;
