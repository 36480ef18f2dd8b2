import type { Note } from "@shared/productivity/notes";
import { registerClearableCache } from "../../data/client-caches";
import { autosavedField } from "../../kit/autosave/use-autosave";

/** What personal and team notes have in common. */
export type StoredNote = Omit<Note, "lifeContext" | "attachments">;
export type NoteTexts = Pick<StoredNote, "title" | "bodyHtml">;

const editKeys = new Map<string, string>();
registerClearableCache(() => editKeys.clear());

/** Identifies a note in the editor. Stays the same when a new note is stored and gets its final id. */
export const editKeyOf = (id: string): string => editKeys.get(id) ?? id;
export const setEditKey = (id: string, key: string): void => void editKeys.set(id, key);

export const noteTitleField = autosavedField((note: StoredNote) => note.title, editKeyOf);
export const noteBodyField = autosavedField((note: StoredNote) => note.bodyHtml, editKeyOf);

const keptTextsOf = (id: string) =>
  [noteTitleField, noteBodyField].flatMap(({ kept }) => kept.get(editKeyOf(id)) ?? []);

/** Drops unsaved texts. They would otherwise be sent to the deleted note again and again. */
export function discardNoteTexts(id: string): void {
  for (const text of keptTextsOf(id)) {
    text.discard();
  }
}

/** Saves unsaved texts. Resolves to the note with these texts, even if saving has failed. */
export async function flushNoteTexts<Item extends StoredNote>(note: Item): Promise<Item> {
  const [title, body] = [noteTitleField, noteBodyField].map(({ kept }) => kept.get(editKeyOf(note.id)));
  await Promise.all([title?.flush(), body?.flush()]);
  return {
    ...note,
    title: title?.getState().text.trim() || note.title,
    bodyHtml: body?.getState().text ?? note.bodyHtml,
  };
}
