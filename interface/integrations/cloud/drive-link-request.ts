import type { CloudDriveFile } from "@shared/integrations/cloud-drives";
import type { CreateDriveLinkRequest, DriveLinkKind } from "@shared/productivity/task-links";

export const buildDriveLinkRequest = (
  kind: DriveLinkKind,
  { externalId, name, mimeType, webViewLink, iconLink, sizeBytes }: CloudDriveFile,
  connectionId: string,
): CreateDriveLinkRequest => ({
  kind,
  connectionId,
  externalId,
  name,
  mimeType,
  webViewLink,
  ...(iconLink && { iconLink }),
  ...(typeof sizeBytes === "number" && { sizeBytes }),
});
