import { getUserErrorMessage } from "@shared/errors/user-messages";
import type { IpcErrorPayload } from "@shared/ipc/envelope";
import type { OwnRequests } from "@shared/ipc/requests";
import { webUtils } from "electron/renderer";

type UploadsOf<Group> = {
  [Name in keyof Group & string]: Group[Name] extends (...args: infer Args) => unknown
    ? Args extends [...unknown[], File]
      ? Name
      : never
    : never;
}[keyof Group & string];
type UploadChannel = { [Group in keyof OwnRequests]: `${Group}:${UploadsOf<OwnRequests[Group]>}` }[keyof OwnRequests];

/** All requests that upload a file. A missing one is a compile error. */
const UPLOAD_CHANNELS: Readonly<Record<UploadChannel, true>> = {
  "tasks:uploadAttachment": true,
  "tasks:uploadAttachmentForTeam": true,
  "notes:uploadAttachment": true,
  "teams:uploadChannelMessageAttachment": true,
  "teamFiles:upload": true,
  "support:uploadAttachment": true,
};

/**
 * Replaces the file, which is always the last argument, by its bytes, name, type and path. If there is a path, the main
 * process reads the file from there and no bytes are sent, so that large files work. Pasted and drawn files have no
 * path.
 */
export async function unpackFile(channel: string, args: readonly unknown[]): Promise<readonly unknown[]> {
  if (!Object.hasOwn(UPLOAD_CHANNELS, channel)) {
    return args;
  }
  const file = args.at(-1);
  if (!(file instanceof File)) {
    // A path that comes from the page itself could be any file of the user.
    throw { code: "VALIDATION_ERROR", message: getUserErrorMessage("VALIDATION_ERROR") } satisfies IpcErrorPayload;
  }
  // In some environments, this asks the browser first and returns a promise.
  const place = await webUtils.getPathForFile(file);
  const bytes = place ? null : new Uint8Array(await file.arrayBuffer());
  return [...args.slice(0, -1), bytes, file.name, file.type, place || null];
}
