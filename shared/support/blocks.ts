import { z } from "zod";
import { dateTime, id, webAddress } from "../common/fields";

export const userBlockSchema = z.object({
  userId: id,
  username: z.string(),
  avatarUrl: webAddress.nullable(),
  blockedAt: dateTime,
});
export type UserBlock = z.infer<typeof userBlockSchema>;

export const userBlockListResponseSchema = z.object({ blocks: z.array(userBlockSchema) });

export const userBlockActionResponseSchema = z.object({
  userId: id,
  blockedAt: dateTime.optional(),
  unblockedAt: dateTime.optional(),
});

export const toBlockedUserIdSet = (blocks: readonly UserBlock[]): ReadonlySet<string> =>
  new Set(blocks.map(({ userId }) => userId));

/** Keeps items without a known author. */
export const filterByBlockedAuthors = <Item>(
  items: readonly Item[],
  authorIdOf: (item: Item) => string | null | undefined,
  blockedUserIds: ReadonlySet<string>,
): Item[] => items.filter((item) => !blockedUserIds.has(authorIdOf(item) ?? ""));
