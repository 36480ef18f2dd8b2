import { messageResponseSchema } from "../common/message";
import {
  cloudConnectionSchema,
  cloudConnectionsResponseSchema,
  cloudConnectRequestSchema,
  cloudFileListQuerySchema,
  cloudSettingsResponseSchema,
  dropboxCompleteRequestSchema,
  dropboxConnectResponseSchema,
  dropboxFilesResponseSchema,
  googleDriveCompleteRequestSchema,
  googleDriveConnectResponseSchema,
  googleDriveFilesResponseSchema,
  oneDriveCompleteRequestSchema,
  oneDriveConnectResponseSchema,
  oneDriveFilesResponseSchema,
  updateCloudSettingsRequestSchema,
} from "../integrations/cloud-drives";
import { connecting } from "./connecting";
import { domain, op } from "./operation";

const FILES = "GET /teams/:teamId/integrations/cloud-connections/:connectionId/files";
const query = cloudFileListQuerySchema;

export const cloudConnectionsApi = domain("cloudConnections", {
  list: op("GET /teams/:teamId/integrations/cloud-connections", { answer: cloudConnectionsResponseSchema }),
  updateSettings: op("PATCH /teams/:teamId/integrations/cloud-settings", {
    body: updateCloudSettingsRequestSchema,
    answer: cloudSettingsResponseSchema,
    checked: true,
  }),
  disconnect: op("DELETE /teams/:teamId/integrations/cloud-connections/:connectionId", {
    answer: messageResponseSchema,
    gone: "CLOUD_CONNECTION_NOT_FOUND",
  }),
  listGoogleDriveFiles: op(FILES, { query, answer: googleDriveFilesResponseSchema }),
  listOneDriveFiles: op(FILES, { query, answer: oneDriveFilesResponseSchema }),
  listDropboxFiles: op(FILES, { query, answer: dropboxFilesResponseSchema }),
});

const records = { connectRequest: cloudConnectRequestSchema, connection: cloudConnectionSchema };

export const googleDriveConnectApi = domain(
  "googleDriveConnect",
  connecting("/teams/:teamId/integrations/google-drive", {
    ...records,
    connectResponse: googleDriveConnectResponseSchema,
    completeRequest: googleDriveCompleteRequestSchema,
  }),
);
export const oneDriveConnectApi = domain(
  "oneDriveConnect",
  connecting("/teams/:teamId/integrations/onedrive", {
    ...records,
    connectResponse: oneDriveConnectResponseSchema,
    completeRequest: oneDriveCompleteRequestSchema,
  }),
);
export const dropboxConnectApi = domain(
  "dropboxConnect",
  connecting("/teams/:teamId/integrations/dropbox", {
    ...records,
    connectResponse: dropboxConnectResponseSchema,
    completeRequest: dropboxCompleteRequestSchema,
  }),
);
