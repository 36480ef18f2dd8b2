import type { CreateTeamNoteRequest, TeamNote } from "@shared/teams/notes";
import { readTeamSharingState, replaySharingEdit } from "../../core/teams/sharing/state";
import { onTeamNotesDataChanged } from "../../data/data-events";
import { createNotesStore, makeNoteOnce } from "../../notes/store/notes-store";

/**
 * The pause between two reads after events. It is short because the text of a note is saved as a whole: whoever types
 * into an old one deletes what teammates have written since.
 */
const READ_REST_MS = 500;

/** The keys are team ids. */
export const teamNotes = createNotesStore({
  keyOf: (teamId: string) => `team-notes:${teamId}`,
  teamOf: (teamId) => teamId,
  changedBy: onTeamNotesDataChanged,
  concerns: (change, teamId) => (change.teamId ?? teamId) === teamId,
  restMs: READ_REST_MS,
  isShared: true,
  list: (teamId) => window.teamNotes.listByTeam(teamId),
  create: (teamId, note: CreateTeamNoteRequest): Promise<TeamNote> =>
    makeNoteOnce({
      place: teamId,
      note,
      send: () => window.teamNotes.create(teamId, note),
      list: () => window.teamNotes.listByTeam(teamId),
    }),
  update: (teamId, id, patch): Promise<TeamNote> => window.teamNotes.update(teamId, id, patch),
  delete: (teamId, id) => window.teamNotes.delete(teamId, id),
  showsAtOnce: (patch) => "visibility" in patch,
});

export type NoteSharing = Pick<TeamNote, "visibility" | "sharedWithUserIds">;

/** `note` is what the user saw. People whom others have added or removed since stay added or removed. */
export const shareTeamNote = (teamId: string, note: TeamNote, sharing: NoteSharing) =>
  teamNotes.updateNote(teamId, note.id, sharing, async () => {
    const stored = (await teamNotes.list.readForWrite(teamId)).find(({ id }) => id === note.id) ?? note;
    const edited = readTeamSharingState({ ...note, ...sharing });
    const current = replaySharingEdit(readTeamSharingState(note), edited, readTeamSharingState(stored));
    const { visibility, sharedWithUserIds } = current;
    return window.teamNotes.update(teamId, note.id, { visibility, sharedWithUserIds });
  });
