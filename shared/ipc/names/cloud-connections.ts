import type { NamesOf } from "../requests";

export const cloudConnectionsNames: NamesOf<"cloudConnections"> = {
  list: true,
  updateSettings: true,
  connect: true,
  cancelConnect: true,
  disconnect: true,
  listGoogleDriveFiles: true,
  listOneDriveFiles: true,
  listDropboxFiles: true,
};
