import { notesApi } from "@shared/api/notes";
import { noteSchema } from "@shared/productivity/notes";
import { without } from "../listing";
import { Records } from "../records";
import { serve } from "../routes";

export const notes = new Records("notes", noteSchema, { missing: "NOTE_NOT_FOUND", event: "notes.changed" });

export const noteRoutes = serve(notesApi, {
  list: (call) => ({ notes: notes.list(call) }),
  create: (call) => notes.create(call),
  update: (call) => notes.update(call),
  delete: notes.delete,

  deleteAttachment(call) {
    const row = notes.reach(call);
    const attachments = without(row.record.attachments, call.path.attachmentId, "ATTACHMENT_NOT_FOUND");
    return notes.change(call.service, row, { attachments });
  },
});
