/*
 * Zod schemas check notes as they are read, listed, created and changed, and the note types are
 * inferred from them, so a schema and its type can't drift apart.
 */
import { z } from "zod";
import { dateTime, id, position, text } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import { fileAttachmentSchema } from "../files/attachments";

export const noteAttachmentSchema = fileAttachmentSchema;
export type NoteAttachment = z.infer<typeof noteAttachmentSchema>;

/** Fields of personal and team notes. The HTML is not sanitized: clean it before showing it. */
export const storedNote = {
  id,
  userId: id,
  title: z.string(),
  bodyHtml: z.string(),
  pinned: z.boolean(),
  position,
  createdAt: dateTime,
  updatedAt: dateTime,
};

export const noteSchema = z.object({
  ...storedNote,
  lifeContext: lifeContextSchema,
  attachments: z.array(noteAttachmentSchema),
});
export type Note = z.infer<typeof noteSchema>;

export const noteListResponseSchema = z.object({ notes: z.array(noteSchema) });
export const listNotesQuerySchema = z.object({ lifeContext: lifeContextSchema });

const title = text(1, 500);
const bodyHtml = text(0, 500_000);

/**
 * Creation fills in what the caller leaves out: a request with just a title and a life context
 * gets an empty paragraph, is not pinned and has position 0.
 */
export const newNote = {
  title,
  bodyHtml: bodyHtml.default("<p></p>"),
  pinned: z.boolean().default(false),
  position: position.default(0),
};

export const createNoteRequestSchema = z.object({ lifeContext: lifeContextSchema, ...newNote });

/**
 * Uses the bare fields instead of `newNote`: Zod applies a default even inside an optional field,
 * so renaming a note would also reset its body, pin and position.
 */
export const updateNoteRequestSchema = z.object({ title, bodyHtml, pinned: z.boolean(), position }).partial();
