import { teamFilesApi } from "@shared/api/team-files";
import { type FileAttachment, isAttachmentMediaMime } from "@shared/files/attachments";
import type { DriveLink } from "@shared/productivity/task-links";
import {
  canDeleteTeamFileFromLibrary,
  canRenameTeamFileFromLibrary,
  type TeamFile,
  type TeamFileOrigin,
  teamFileListItemSchema,
} from "@shared/teams/files";
import { mayDelete } from "../access";
import { nameOf } from "../accounts";
import { momentOf, newId } from "../ids";
import { pageOf } from "../listing";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import type { Service } from "../state";
import { tasks } from "./task-records";
import { may, messagesOf } from "./team-channels";
import { roleIn, teamFor } from "./team-people";
import { channels } from "./team-records";

/** Files and links in the team's library. Attachments of tasks and messages aren't stored here. */
export const teamFiles = new Records("team-files", teamFileListItemSchema, {
  missing: "TEAM_FILE_NOT_FOUND",
  event: "team.files.changed",
});

const describeFile = (service: Service, owner: string, file: FileAttachment, origin: TeamFileOrigin) => ({
  ...file,
  previewUrl: isAttachmentMediaMime(file.mimeType) ? file.url : null,
  uploadedByUserId: owner,
  uploadedByDisplayName: nameOf(service, owner),
  createdAt: momentOf(file.id),
  canDelete: origin.source === "library" || origin.source === "drive",
  origin,
});

/** Returns where to store a file that the user adds to the library. Guests can't add any. */
export const placeInLibrary = (call: Caller) => ({ owner: call.user.id, team: teamFor(call, "member").id });

/** Adds a stored file to the team's library. */
export const addTeamFile = (service: Service, place: { owner: string; team: string }, file: FileAttachment): TeamFile =>
  teamFiles.insert(service, place, describeFile(service, place.owner, file, { source: "library" }));

/** Adds a link to a file in a cloud drive to the team's library. */
export function addDriveFile(
  service: Service,
  place: { owner: string; team: string },
  { kind, externalId, webViewLink, name, mimeType, sizeBytes }: Omit<DriveLink, "id">,
  id = newId(),
): TeamFile {
  const file = { id, name, mimeType, sizeBytes: sizeBytes ?? 0, url: webViewLink };
  const origin = { source: "drive", kind, externalId, webViewLink, linkedByUserId: place.owner } as const;
  return teamFiles.insert(service, place, { ...describeFile(service, place.owner, file, origin), previewUrl: null });
}

type TeamCall = Caller & { path: { teamId: string } };

/** Returns the library, which guests don't see. Whoever added a file and the team's admins may delete it. */
function libraryFor(call: TeamCall): TeamFile[] {
  const { service, user, path } = call;
  const role = roleIn(service, path.teamId, user.id);
  const files = role === "guest" ? [] : teamFiles.list({ ...call, query: {} });
  return files.map((file) => {
    const row = { owner: file.uploadedByUserId, team: file.teamId, record: { visibility: "public" } as const };
    return { ...file, canDelete: mayDelete(row, user.id, role) };
  });
}

/** Returns the attachments of the tasks and messages that the user may read. */
function attachmentsFor(call: TeamCall): TeamFile[] {
  const { service } = call;
  const { teamId } = call.path;
  const show = (owner: string, files: readonly FileAttachment[], origin: TeamFileOrigin) =>
    files.map((file) => ({ ...describeFile(service, owner, file, origin), teamId }));
  const ofTasks = tasks
    .list({ ...call, query: {} })
    .flatMap(({ id: taskId, title: taskTitle, userId, attachments }) =>
      show(userId, attachments, { source: "task", taskId, taskTitle }),
    );
  const ofMessages = channels
    .all(service)
    .filter(({ team, record }) => team === teamId && may(call, record, "viewChannel"))
    .flatMap(({ record: { id: channelId, name: channelName } }) =>
      messagesOf(service, channelId).flatMap(({ id: messageId, authorId, attachments }) =>
        show(authorId, attachments, { source: "message", channelId, channelName, messageId }),
      ),
    );
  return [...ofTasks, ...ofMessages];
}

const filesFor = (call: TeamCall): TeamFile[] => [...libraryFor(call), ...attachmentsFor(call)];

const findFile = (call: TeamCall): TeamFile =>
  filesFor(call).find(({ id }) => id === call.id) ?? refuse(404, "TEAM_FILE_NOT_FOUND");

export const deleteTeamFile = (call: TeamCall): { message: string } =>
  canDeleteTeamFileFromLibrary(findFile(call)) ? teamFiles.delete(call) : refuse(403, "TEAM_FILE_NOT_DELETABLE");

export const teamFileRoutes = serve(teamFilesApi, {
  list(call) {
    const { source, driveKind, ...query } = call.query;
    const found = filesFor(call).filter(
      ({ origin }) =>
        (!source || origin.source === source) &&
        (!driveKind || (origin.source === "drive" && origin.kind === driveKind)),
    );
    const { items, nextCursor = null } = pageOf(found, {}, { ...query, newestFirst: true });
    return { files: items, nextCursor };
  },
  get: findFile,
  update: (call) =>
    canRenameTeamFileFromLibrary(findFile(call))
      ? { ...teamFiles.update(call), canDelete: true }
      : refuse(403, "FORBIDDEN"),
  delete: deleteTeamFile,
});
