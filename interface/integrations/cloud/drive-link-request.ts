import { cutText } from "@shared/common/cut-text";
import type { CloudDriveFile } from "@shared/integrations/cloud-drives";
import type { CreateDriveLinkRequest, DriveLinkKind } from "@shared/productivity/task-links";

/** Cuts a name that is longer than a link can hold, which some services allow. */
export const buildDriveLinkRequest = (
  kind: DriveLinkKind,
  { externalId, name, mimeType, webViewLink, iconLink, sizeBytes }: CloudDriveFile,
  connectionId: string,
): CreateDriveLinkRequest => ({
  kind,
  connectionId,
  externalId,
  name: cutText(name, 255),
  mimeType,
  webViewLink,
  ...(iconLink && { iconLink }),
  ...(typeof sizeBytes === "number" && { sizeBytes }),
});
