import { autosavedField } from "../../kit/autosave/use-autosave";

interface Described {
  id: string;
  description: string | null;
}

/** The descriptions of goals and routines that are being edited. Their ids never overlap. */
export const DESCRIPTIONS = autosavedField((item: Described) => item.description);

/** The description including unsaved changes. */
export function latestDescription({ id, description }: Described): string {
  const autosave = DESCRIPTIONS.kept.get(id);
  return autosave?.isUnsaved() ? autosave.getState().text : (description ?? "");
}

/** Call it when the item was deleted or its form has saved a newer description. */
export const discardUnsavedDescription = (itemId: string): void => DESCRIPTIONS.kept.get(itemId)?.discard();
