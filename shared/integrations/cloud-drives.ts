import { z } from "zod";
import { count, dateTime, email, id, text, webAddress } from "../common/fields";
import { limitQuerySchema } from "../common/paging";
import { driveLinkKindSchema } from "../productivity/task-links";
import {
  authorizationCode,
  connectionHealthSchema,
  connectResponseSchema,
  textHandshake,
  userRefSchema,
} from "./connect";

/**
 * "member": members connect their own accounts, which only they see. "shared": owners and admins connect accounts for
 * everyone.
 */
export const cloudAccountModeSchema = z.enum(["member", "shared"]);
export type CloudAccountMode = z.infer<typeof cloudAccountModeSchema>;

export const cloudConnectionSchema = z.object({
  id,
  provider: driveLinkKindSchema,
  /** The mode in which the account was connected. The team's mode may have changed since. */
  scope: cloudAccountModeSchema,
  accountEmail: email,
  connectedAt: dateTime,
  health: connectionHealthSchema,
  connectedBy: userRefSchema.nullable(),
  canDisconnect: z.boolean(),
});
export type CloudConnection = z.infer<typeof cloudConnectionSchema>;

export const cloudConnectionsResponseSchema = z.object({
  accountMode: cloudAccountModeSchema,
  limit: z.int().min(1),
  connections: z.array(cloudConnectionSchema),
});
export type CloudConnectionsResponse = z.infer<typeof cloudConnectionsResponseSchema>;

export const updateCloudSettingsRequestSchema = z.object({ accountMode: cloudAccountModeSchema });
export const cloudSettingsResponseSchema = updateCloudSettingsRequestSchema;

/** With a `loginHint`, that account is reconnected. Without one, another account is added. */
export const cloudConnectRequestSchema = textHandshake.connectRequest.extend({ loginHint: email.optional() });

export const googleDriveConnectResponseSchema = connectResponseSchema;
export const oneDriveConnectResponseSchema = connectResponseSchema;
export const dropboxConnectResponseSchema = connectResponseSchema;

const completeRequestSchema = textHandshake.completeRequest(authorizationCode);
export const googleDriveCompleteRequestSchema = completeRequestSchema;
export const oneDriveCompleteRequestSchema = completeRequestSchema;
export const dropboxCompleteRequestSchema = completeRequestSchema;

export const googleDriveFileItemSchema = z.object({
  externalId: z.string(),
  name: z.string(),
  mimeType: z.string(),
  webViewLink: webAddress,
  iconLink: webAddress.nullish(),
  sizeBytes: count.nullish(),
  modifiedTime: dateTime.optional(),
});

/** Google Drive only lists files. The other providers also list folders. */
export const oneDriveFileItemSchema = googleDriveFileItemSchema.extend({ isFolder: z.boolean().optional() });
export const dropboxFileItemSchema = oneDriveFileItemSchema;
export type CloudDriveFile = z.infer<typeof oneDriveFileItemSchema>;

const filesResponse = <Item extends z.ZodType>(item: Item) =>
  z.object({ files: z.array(item), nextPageToken: z.string().nullable() });

export const googleDriveFilesResponseSchema = filesResponse(googleDriveFileItemSchema);
export const oneDriveFilesResponseSchema = filesResponse(oneDriveFileItemSchema);
export const dropboxFilesResponseSchema = oneDriveFilesResponseSchema;

export const cloudFileListQuerySchema = z.object({
  q: text(0, 200).optional(),
  folderId: text(1, 200).optional(),
  pageToken: z.string().optional(),
  pageSize: limitQuerySchema(25, 50),
});
export const googleDriveFileListQuerySchema = cloudFileListQuerySchema.omit({ folderId: true });

export const ONEDRIVE_FOLDER_MIME = "application/vnd.microsoft.onedrive.folder";
export const DROPBOX_FOLDER_MIME = "application/vnd.dropbox.folder";
