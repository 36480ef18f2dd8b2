import type { Note } from "@shared/productivity/notes";
import { registerClearableCache } from "../../data/client-caches";
import { autosavedField } from "../../kit/autosave/use-autosave";

/** What personal and team notes have in common. */
export type StoredNote = Omit<Note, "lifeContext" | "attachments">;
export type NoteTexts = Pick<StoredNote, "title" | "bodyHtml">;

const editKeys = new Map<string, string>();
registerClearableCache(() => editKeys.clear());

/** Names a note from its first letter on: all drafts have one id, and a draft gets another when it is stored. */
export const editKeyOf = (id: string): string => editKeys.get(id) ?? id;
export const setEditKey = (id: string, key: string): void => void editKeys.set(id, key);

export const noteTitleField = autosavedField((note: StoredNote) => note.title, editKeyOf);
export const noteBodyField = autosavedField((note: StoredNote) => note.bodyHtml, editKeyOf);

const keptTextsOf = (id: string) =>
  [noteTitleField, noteBodyField].flatMap(({ kept }) => kept.get(editKeyOf(id)) ?? []);

/** Or they would be saved to a note that is gone, and fail for ever. */
export function discardNoteTexts(id: string): void {
  for (const text of keptTextsOf(id)) {
    text.discard();
  }
}

/** Saves what is typed. Answers the note with it, also when that has failed. */
export async function flushNoteTexts<Item extends StoredNote>(note: Item): Promise<Item> {
  const [title, body] = [noteTitleField, noteBodyField].map(({ kept }) => kept.get(editKeyOf(note.id)));
  await Promise.all([title?.flush(), body?.flush()]);
  return {
    ...note,
    title: title?.getState().text.trim() || note.title,
    bodyHtml: body?.getState().text ?? note.bodyHtml,
  };
}
