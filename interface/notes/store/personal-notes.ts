import type { LifeContext } from "@shared/common/life-context";
import type { Note } from "@shared/productivity/notes";
import { onNotesDataChanged } from "../../data/data-events";
import { createNotesStore, isNotePinToggle, replaceNote } from "./notes-store";

export type NewNote = Pick<Note, "title" | "bodyHtml" | "pinned" | "position">;

/** The pause between two reads after events, because the list contains the text of every note. */
const READ_REST_MS = 5000;

export const personalNotes = createNotesStore({
  keyOf: (lifeContext: LifeContext) => `notes:${lifeContext}`,
  changedBy: onNotesDataChanged,
  concerns: (change, lifeContext) => (change.lifeContext ?? lifeContext) === lifeContext,
  restMs: READ_REST_MS,
  showsAtOnce: isNotePinToggle,
  list: (lifeContext) => window.notes.list({ lifeContext }),
  create: (lifeContext, note: NewNote) => window.notes.create({ ...note, lifeContext }),
  update: (_lifeContext, id, patch): Promise<Note> => window.notes.update(id, patch),
  delete: (_lifeContext, id) => window.notes.delete(id),
});

/** The keys are life contexts. Other screens use `peek`. */
export const notesListCache = personalNotes.list;

/** Not a write of the resource, because the list couldn't be reloaded during a long upload. */
export async function uploadNoteAttachment(noteId: string, file: File): Promise<void> {
  const stored = await window.notes.uploadAttachment(noteId, file);
  notesListCache.commit((notes) => replaceNote(notes, stored));
}

export const deleteNoteAttachment = (noteId: string, attachmentId: string): Promise<Note> =>
  notesListCache.write({
    turn: noteId,
    send: () => window.notes.deleteAttachment(noteId, attachmentId),
    commit: replaceNote,
  });
