import { readAllPages } from "@shared/common/read-all-pages";
import { isDriveTeamFile, type TeamFile } from "@shared/teams/files";
import { resolveErrorMessage } from "../../../base/error-messages";
import { ignoreErrors } from "../../../base/ignore-errors";
import { onTeamFilesDataChanged } from "../../../data/data-events";
import { createResource } from "../../../data/resource";
import { createTeamResource } from "../../../integrations/kit/resource";
import { buildTeamFilesQuery, normalizeSearch, type TeamFilesFilter } from "./source-filter";

type Files = readonly TeamFile[];

interface TeamFilesKey extends TeamFilesFilter {
  teamId: string;
  /** Guests see other files, so a member who becomes a guest needs a new list. */
  isGuest: boolean;
}

const NO_FILES: Files = [];

/** The newest 50 files for each filter and search. Older ones can only be found by searching. */
export const teamFiles = createResource({
  keyOf: ({ teamId, isGuest, source, search }: TeamFilesKey) =>
    [teamId, isGuest, source, normalizeSearch(search).toLowerCase()].join(":"),
  teamOf: ({ teamId }) => teamId,
  initial: NO_FILES,
  read: async ({ teamId, ...filter }): Promise<Files> =>
    (await window.teamFiles.list(teamId, buildTeamFilesQuery(filter))).files,
  changedBy: onTeamFilesDataChanged,
  concerns: (change, { teamId }) => (change.teamId ?? teamId) === teamId,
  resolveError: (failure) => resolveErrorMessage(failure, "Could not load team files"),
});

/** All linked files of a team. The picker marks them. */
export const driveLinks = createTeamResource({
  initial: NO_FILES,
  read: (teamId) => readAllTeamFiles(teamId, "drive"),
  changedBy: onTeamFilesDataChanged,
  concerns: (change, teamId) => (change.teamId ?? teamId) === teamId,
});

const LARGEST_PAGE = 100;

/** Loads all pages. */
export const readAllTeamFiles = (teamId: string, source: "library" | "drive"): Promise<Files> =>
  readAllPages(async (from) => {
    const { files: items, nextCursor } = await window.teamFiles.list(teamId, { source, limit: LARGEST_PAGE, ...from });
    return { items, nextCursor };
  });

const ofTeam =
  (wanted: string) =>
  ({ teamId }: TeamFilesKey) =>
    teamId === wanted;

/** Adds the file at the top of every list, until the list is reloaded. */
export function showNewTeamFile(file: TeamFile): void {
  const add = (files: Files) => (files.some(({ id }) => id === file.id) ? files : [file, ...files]);
  teamFiles.commit(add, ofTeam(file.teamId));
  if (isDriveTeamFile(file)) {
    driveLinks.commit(add, file.teamId);
  }
}

/** For a linked file, only the link is deleted. A file that a teammate has deleted already counts as deleted. */
export async function deleteTeamFile(file: TeamFile): Promise<void> {
  const { id, teamId } = file;
  const remove = (files: Files) => files.filter((other) => other.id !== id);
  await teamFiles.write({
    turn: id,
    only: ofTeam(teamId),
    show: remove,
    send: () => sendDeletion(file).catch(ignoreErrors("TEAM_FILE_NOT_FOUND", "DRIVE_LINK_NOT_FOUND")),
    commit: remove,
  });
  driveLinks.commit(remove, teamId);
}

const sendDeletion = (file: TeamFile): Promise<unknown> =>
  isDriveTeamFile(file)
    ? window.integrations.unlinkDriveFileFromLibrary(file.teamId, file.id)
    : window.teamFiles.delete(file.teamId, file.id);

export const renameTeamFile = ({ id, teamId }: TeamFile, name: string): Promise<TeamFile> =>
  teamFiles.write({
    turn: id,
    only: ofTeam(teamId),
    send: () => window.teamFiles.update(teamId, id, { name }),
    commit: (files, renamed) => files.map((file) => (file.id === id ? renamed : file)),
  });
