import { z } from "zod";
import { id } from "../common/fields";
import {
  refineTeamSharingRequest,
  refineTeamSharingUpdate,
  sharedWithUserIdsSchema,
  sharingFields,
  taskVisibilitySchema,
  teamSharingRequestFieldsSchema,
} from "../common/sharing";
import { newNote, storedNote, updateNoteRequestSchema } from "../productivity/notes";

export const teamNoteSchema = z.object({
  ...storedNote,
  teamId: id,
  visibility: taskVisibilitySchema,
  sharedWithUserIds: sharedWithUserIdsSchema,
});
export type TeamNote = z.infer<typeof teamNoteSchema>;

export const teamNoteListResponseSchema = z.object({ notes: z.array(teamNoteSchema) });

export const baseCreateTeamNoteRequestSchema = z.object(newNote);
export const createTeamNoteRequestSchema = refineTeamSharingRequest(
  baseCreateTeamNoteRequestSchema.extend(teamSharingRequestFieldsSchema.shape),
);
export type CreateTeamNoteRequest = z.input<typeof createTeamNoteRequestSchema>;

export const updateTeamNoteRequestSchema = refineTeamSharingUpdate(updateNoteRequestSchema.extend(sharingFields));
export type UpdateTeamNoteRequest = z.input<typeof updateTeamNoteRequestSchema>;
