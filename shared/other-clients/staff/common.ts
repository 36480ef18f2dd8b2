/*
 * Holds the small building blocks that the staff schemas share, so that people, sorting and
 * nullable texts have one form.
 */
import { z } from "zod";
import { id } from "../../common/fields";
import { booleanQueryDefaultFalseSchema } from "../../common/query-flags";

export const STAFF_USERS_PAGE_SIZE = 50;

export const staffListSortDirectionSchema = z.enum(["asc", "desc"]);
export const staffBooleanQuerySchema = booleanQueryDefaultFalseSchema;

/**
 * Accepts null but not a missing key.
 */
export const nullableText = z.string().nullable();

export const staffPersonSchema = z.object({
  id,
  username: z.string(),
  displayName: nullableText,
  avatarUrl: nullableText,
});
