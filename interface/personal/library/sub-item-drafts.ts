import { forgetEntries } from "../../data/entry-drafts";

export const subItemDraftKey = (itemId: string): string => `sub-item:${itemId}`;

/** Drops an unfinished step or milestone of a removed item. Otherwise it would count as unsaved work. */
export const discardSubItemDraft = (itemId: string): void => forgetEntries(subItemDraftKey(itemId));

export function discardDraftsOfUnlisted(before: readonly { id: string }[], listed: readonly { id: string }[]): void {
  const listedIds = new Set(listed.map(({ id }) => id));
  for (const { id } of before.filter((item) => !listedIds.has(item.id))) {
    discardSubItemDraft(id);
  }
}
