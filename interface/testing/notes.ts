/*
 * Builds an unpinned personal note of `maja` for tests, with a new id and the current time on each
 * call unless `fields` sets them.
 */
import { createClientId } from "@shared/productivity/client-id";
import type { Note } from "@shared/productivity/notes";
import { maja } from "./bridge";

export const aNote = (fields: Partial<Note> = {}): Note => ({
  id: createClientId(),
  userId: maja.id,
  lifeContext: "personal",
  title: "A note",
  bodyHtml: "<p></p>",
  pinned: false,
  position: 0,
  attachments: [],
  createdAt: new Date().toISOString(),
  updatedAt: new Date().toISOString(),
  ...fields,
});
