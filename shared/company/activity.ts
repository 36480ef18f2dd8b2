import { z } from "zod";
import { dateTime, id } from "../common/fields";
import { limitQuerySchema, uuidCursorQuerySchema } from "../common/paging";

export const companyActivityKindSchema = z.enum([
  "team_created",
  "department_created",
  "team_updated",
  "member_joined",
  "member_role_changed",
  "project_created",
]);

export const companyActivityItemSchema = z.object({
  id,
  rootTeamId: id,
  /** The team or department that the activity is about. */
  teamId: id.nullable(),
  actorUserId: id,
  kind: companyActivityKindSchema,
  summary: z.string(),
  metadata: z.record(z.string(), z.unknown()).optional(),
  occurredAt: dateTime,
});
export type CompanyActivityItem = z.infer<typeof companyActivityItemSchema>;

/** A list of kinds, separated by commas. An empty text means all kinds. A text with only commas means none. */
const typesFilter = z
  .string()
  .transform((types) => {
    const parts = types.split(",").map((part) => part.trim());
    return types.trim() === "" ? undefined : parts.filter((part) => part !== "");
  })
  .pipe(z.array(companyActivityKindSchema).optional());

export const companyActivityListQuerySchema = z.object({
  cursor: uuidCursorQuerySchema,
  limit: limitQuerySchema(30, 100),
  scopeId: id.optional(),
  types: typesFilter.optional(),
});

/** Unlike in other lists, the cursor can be any text. */
export const companyActivityListResponseSchema = z.object({
  items: z.array(companyActivityItemSchema),
  nextCursor: z.string().nullable(),
});
export type CompanyActivityListResponse = z.infer<typeof companyActivityListResponseSchema>;
