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

/** Every request that takes a file. The compiler names one that is missing. */
const UPLOAD_CHANNELS: Readonly<Record<UploadChannel, true>> = {
  "tasks:uploadAttachment": true,
  "tasks:uploadAttachmentForTeam": true,
  "notes:uploadAttachment": true,
  "teams:uploadChannelMessageAttachment": true,
  "teamFiles:upload": true,
  "support:uploadAttachment": true,
};

/**
 * A file, always the last argument, travels as its bytes, its name, its type and its place on this device. One that has
 * a place is read from there, so that its size never matters; one that was pasted or drawn has none and travels itself.
 */
export async function unpackFile(channel: string, args: readonly unknown[]): Promise<readonly unknown[]> {
  if (!Object.hasOwn(UPLOAD_CHANNELS, channel)) {
    return args;
  }
  const file = args.at(-1);
  if (!(file instanceof File)) {
    // A place that the page names itself could be any file of the user.
    throw { code: "VALIDATION_ERROR", message: getUserErrorMessage("VALIDATION_ERROR") } satisfies IpcErrorPayload;
  }
  // Some shells have to ask the browser first.
  const place = await webUtils.getPathForFile(file);
  const bytes = place ? null : new Uint8Array(await file.arrayBuffer());
  return [...args.slice(0, -1), bytes, file.name, file.type, place || null];
}
