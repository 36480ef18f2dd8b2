import { messageResponseSchema } from "../common/message";
import {
  createNoteRequestSchema,
  listNotesQuerySchema,
  noteListResponseSchema,
  noteSchema,
  updateNoteRequestSchema,
} from "../productivity/notes";
import { domain, op } from "./operation";

const note = { answer: noteSchema };

export const notesApi = domain("notes", {
  list: op("GET /notes", { query: listNotesQuerySchema, checked: true, answer: noteListResponseSchema }),
  create: op("POST /notes", { body: createNoteRequestSchema, checked: true, ...note, once: true }),
  update: op("PATCH /notes/:noteId", { body: updateNoteRequestSchema, checked: true, ...note }),
  delete: op("DELETE /notes/:noteId", { answer: messageResponseSchema, gone: "NOTE_NOT_FOUND" }),
  deleteAttachment: op("DELETE /notes/:noteId/attachments/:attachmentId", { ...note, gone: "ATTACHMENT_NOT_FOUND" }),
});
