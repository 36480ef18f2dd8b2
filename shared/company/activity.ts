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
  /** The team or department concerned. */
  teamId: id.nullable(),
  actorUserId: id,
  kind: companyActivityKindSchema,
  summary: z.string(),
  metadata: z.record(z.string(), z.unknown()).optional(),
  occurredAt: dateTime,
});
export type CompanyActivityItem = z.infer<typeof companyActivityItemSchema>;

/** Kinds between commas. A blank text filters nothing; commas alone ask for no kind at all. */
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

/** Unlike in other lists the cursor is any text. */
export const companyActivityListResponseSchema = z.object({
  items: z.array(companyActivityItemSchema),
  nextCursor: z.string().nullable(),
});
export type CompanyActivityListResponse = z.infer<typeof companyActivityListResponseSchema>;
