import { integrationsApi } from "@shared/api/integrations";
import { MESSAGE_DRIVE_LINK_MAX, TASK_DRIVE_LINK_MAX } from "@shared/common/limits";
import type { DriveLink } from "@shared/productivity/task-links";
import { newId } from "../ids";
import { without } from "../listing";
import { withLink } from "../outside/links";
import { serve } from "../routes";
import { calendarConnectRoutes, calendarHandlers } from "./calendars";
import { changeMessageFiles } from "./channel-messages";
import { mayChangeTask, tasks, unlinkFromTask } from "./task-records";
import { addDriveFile, deleteTeamFile, placeInLibrary } from "./team-files";

type Links = readonly DriveLink[];

const addLink = (links: Links, file: Omit<DriveLink, "id">, max: number) =>
  withLink<DriveLink>(links, { id: newId(), ...file }, ({ kind, externalId }) => `${kind}:${externalId}`, {
    duplicate: "DRIVE_LINK_DUPLICATE",
    limit: "DRIVE_LINK_LIMIT",
    max,
  });

export const integrationRoutes = [
  ...serve(integrationsApi, {
    ...calendarHandlers,

    linkDriveFileToTask(call) {
      const row = tasks.reach(call, mayChangeTask);
      const driveLinks = addLink(row.record.driveLinks, call.body, TASK_DRIVE_LINK_MAX);
      return tasks.change(call.service, row, { driveLinks });
    },
    unlinkDriveFileFromTask: unlinkFromTask("driveLinks", "DRIVE_LINK_NOT_FOUND"),

    linkDriveFileToMessage: (call) =>
      changeMessageFiles(call, ({ driveLinks }) => ({
        driveLinks: addLink(driveLinks, call.body, MESSAGE_DRIVE_LINK_MAX),
      })),
    unlinkDriveFileFromMessage: (call) =>
      changeMessageFiles(call, ({ driveLinks }) => ({
        driveLinks: without(driveLinks, call.path.linkId, "DRIVE_LINK_NOT_FOUND"),
      })),

    linkDriveFileToLibrary: (call) => addDriveFile(call.service, placeInLibrary(call), call.body),
    unlinkDriveFileFromLibrary: deleteTeamFile,
  }),
  ...calendarConnectRoutes,
];
