import { teamNotesApi } from "@shared/api/team-notes";
import { teamNoteSchema } from "@shared/teams/notes";
import { Records } from "../records";
import { serve } from "../routes";

export const teamNotes = new Records("team-notes", teamNoteSchema, {
  missing: "NOTE_NOT_FOUND",
  event: "team.notes.changed",
  sharingForbidden: "TEAM_NOTE_VISIBILITY_FORBIDDEN",
});

export const teamNoteRoutes = serve(teamNotesApi, {
  listByTeam: (call) => ({ notes: teamNotes.list(call) }),
  create: (call) => teamNotes.create(call),
  update: (call) => teamNotes.update(call),
  delete: teamNotes.delete,
});
