import { messageResponseSchema } from "../common/message";
import {
  createTeamNoteRequestSchema,
  teamNoteListResponseSchema,
  teamNoteSchema,
  updateTeamNoteRequestSchema,
} from "../teams/notes";
import { domain, op } from "./operation";

const note = { answer: teamNoteSchema, checked: true } as const;

export const teamNotesApi = domain("teamNotes", {
  listByTeam: op("GET /teams/:teamId/notes", { answer: teamNoteListResponseSchema }),
  create: op("POST /teams/:teamId/notes", { body: createTeamNoteRequestSchema, ...note, once: true }),
  update: op("PATCH /teams/:teamId/notes/:noteId", { body: updateTeamNoteRequestSchema, ...note }),
  delete: op("DELETE /teams/:teamId/notes/:noteId", { answer: messageResponseSchema, gone: "NOTE_NOT_FOUND" }),
});
