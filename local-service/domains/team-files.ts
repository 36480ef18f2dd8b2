import { teamFilesApi } from "@shared/api/team-files";
import { type FileAttachment, isAttachmentMediaMime } from "@shared/files/attachments";
import {
  canDeleteTeamFileFromLibrary,
  canRenameTeamFileFromLibrary,
  type TeamFile,
  teamFileListItemSchema,
} from "@shared/teams/files";
import { mayDelete } from "../access";
import { nameOf } from "../accounts";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import type { Service } from "../state";
import { roleIn } from "./team-people";

export const teamFiles = new Records("team-files", teamFileListItemSchema, {
  missing: "TEAM_FILE_NOT_FOUND",
  event: "team.files.changed",
});

/** Everybody in the team sees a file; whoever brought it, and the team's admins, may delete it. */
function seenBy({ service, user }: Caller, file: TeamFile): TeamFile {
  const row = { owner: file.uploadedByUserId, team: file.teamId, record: { visibility: "public" } as const };
  return { ...file, canDelete: mayDelete(row, user.id, roleIn(service, file.teamId, user.id)) };
}

/** Puts a kept file into the team's library. */
export const addTeamFile = (service: Service, place: { owner: string; team: string }, file: FileAttachment): TeamFile =>
  teamFiles.insert(service, place, {
    ...file,
    previewUrl: isAttachmentMediaMime(file.mimeType) ? file.url : null,
    uploadedByUserId: place.owner,
    uploadedByDisplayName: nameOf(service, place.owner),
    canDelete: true,
    origin: { source: "library" },
  });

export const teamFileRoutes = serve(teamFilesApi, {
  list(call) {
    const { source, driveKind, ...query } = call.query;
    const { items, nextCursor = null } = teamFiles.page(
      { ...call, query: { ...query, newestFirst: true } },
      ({ origin }) =>
        (!source || origin.source === source) &&
        (!driveKind || (origin.source === "drive" && origin.kind === driveKind)),
    );
    return { files: items.map((file) => seenBy(call, file)), nextCursor };
  },
  get: (call) => seenBy(call, teamFiles.get(call)),
  update: (call) =>
    canRenameTeamFileFromLibrary(seenBy(call, teamFiles.get(call)))
      ? seenBy(call, teamFiles.update(call))
      : refuse(403, "FORBIDDEN"),
  delete: (call) =>
    canDeleteTeamFileFromLibrary(seenBy(call, teamFiles.get(call)))
      ? teamFiles.delete(call)
      : refuse(403, "TEAM_FILE_NOT_DELETABLE"),
});
