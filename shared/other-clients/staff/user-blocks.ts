/*
 * Describes the blocks between users as staff see them for one user. A query picks the direction,
 * and the page returns the blocks with both people named, along with counts for each direction.
 */
import { z } from "zod";
import { count, dateTime, id } from "../../common/fields";
import { offsetPageMetaSchema, offsetPageQuerySchema } from "../../common/paging";
import { STAFF_USERS_PAGE_SIZE, staffPersonSchema } from "./common";

/** Whether the user has blocked others or was blocked by them. */
export const STAFF_USER_BLOCK_DIRECTIONS = ["created", "received", "all"] as const;
export const staffUserBlockDirectionSchema = z.enum(STAFF_USER_BLOCK_DIRECTIONS);

/**
 * "all" makes sense only as a filter, so it is excluded here: an entry is either "created" or
 * "received". Both people are always included, so readers need not work out who blocked whom from
 * the direction.
 */
export const staffUserBlockEntrySchema = z.object({
  id,
  direction: staffUserBlockDirectionSchema.exclude(["all"]),
  blockedAt: dateTime,
  blocker: staffPersonSchema,
  blocked: staffPersonSchema,
});

export const staffUserBlocksQuerySchema = z.object({
  direction: staffUserBlockDirectionSchema.default("all"),
  ...offsetPageQuerySchema(STAFF_USERS_PAGE_SIZE).shape,
});

export const staffUserBlocksSummarySchema = z.object({ blocksCreatedCount: count, blocksReceivedCount: count });

export const staffUserBlocksPageSchema = z.object({
  blocks: z.array(staffUserBlockEntrySchema),
  summary: staffUserBlocksSummarySchema,
  ...offsetPageMetaSchema.shape,
});
