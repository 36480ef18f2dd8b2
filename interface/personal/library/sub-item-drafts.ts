import { readDraft, writeDraft } from "../../data/drafts";

export const subItemDraftKey = (itemId: string): string => `sub-item:${itemId}`;

/** A half-typed step or milestone of an item that left its list has no field, and must not hold up the window's closing. */
export function discardSubItemDraft(itemId: string): void {
  if (readDraft(subItemDraftKey(itemId))) {
    writeDraft(subItemDraftKey(itemId), "");
  }
}

export function discardDraftsOfUnlisted(before: readonly { id: string }[], listed: readonly { id: string }[]): void {
  const listedIds = new Set(listed.map(({ id }) => id));
  for (const { id } of before.filter((item) => !listedIds.has(item.id))) {
    discardSubItemDraft(id);
  }
}
