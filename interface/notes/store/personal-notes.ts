import type { LifeContext } from "@shared/common/life-context";
import type { Note } from "@shared/productivity/notes";
import { onNotesDataChanged } from "../../data/data-events";
import { createNotesStore, isNotePinToggle, replaceNote } from "./notes-store";

export type NewNote = Pick<Note, "title" | "bodyHtml" | "pinned" | "position">;

/** The list comes with every body, so it isn't read after each event. */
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

/** By life context. Other screens `peek` at it. */
export const notesListCache = personalNotes.list;

/** No write of the resource: that would hold back the list's reads for as long as the file takes. */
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
