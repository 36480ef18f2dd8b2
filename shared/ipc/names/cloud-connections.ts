import type { NamesOf } from "../requests";

export const cloudConnectionsNames: NamesOf<"cloudConnections"> = {
  list: "service",
  updateSettings: "service",
  connect: "main",
  cancelConnect: "main",
  disconnect: "service",
  listGoogleDriveFiles: "service",
  listOneDriveFiles: "service",
  listDropboxFiles: "service",
};
