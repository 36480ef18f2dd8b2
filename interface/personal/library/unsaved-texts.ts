import { autosavedField } from "../../kit/autosave/use-autosave";

interface Described {
  id: string;
  description: string | null;
}

/** Of goals and routines, whose ids never collide. */
export const DESCRIPTIONS = autosavedField((item: Described) => item.description);

/** With what was typed in the item's pane and isn't stored yet. */
export function latestDescription({ id, description }: Described): string {
  const autosave = DESCRIPTIONS.kept.get(id);
  return autosave?.isUnsaved() ? autosave.getState().text : (description ?? "");
}

/** For an item that is deleted, or whose form has saved a later text. */
export const discardUnsavedDescription = (itemId: string): void => DESCRIPTIONS.kept.get(itemId)?.discard();
