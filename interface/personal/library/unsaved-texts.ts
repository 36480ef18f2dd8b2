import { writeDraft } from "../../data/drafts";
import { autosavedField } from "../../kit/autosave/use-autosave";

/** Of goals and routines, whose ids never collide. */
export const DESCRIPTIONS = autosavedField((item: { id: string; description: string | null }) => item.description);

export const subItemDraftKey = (itemId: string): string => `sub-item:${itemId}`;

/** What was typed at an item that is deleted can never be saved, and must not hold up the window's closing. */
export function discardUnsavedTexts(itemId: string): void {
  DESCRIPTIONS.kept.get(itemId)?.discard();
  writeDraft(subItemDraftKey(itemId), "");
}
