import type { FileAttachment } from "@shared/files/attachments";
import { resolveUploadFileMimeType } from "@shared/files/upload-rules";
import { createClientId } from "@shared/productivity/client-id";
import { isDrawableImage } from "../../core/attachments/media";
import { registerClearableCache } from "../../data/client-caches";

/** Represents a file while its message is being sent. Images have a local address. */
export const toAttachmentPreview = (file: File): FileAttachment => ({
  id: `pending-attachment-${createClientId()}`,
  name: file.name,
  sizeBytes: file.size,
  mimeType: resolveUploadFileMimeType(file),
  url: isDrawableImage(file.type) ? URL.createObjectURL(file) : "",
});

export function releaseLocalPreviews(previews: readonly Pick<FileAttachment, "url">[]): void {
  for (const { url } of previews.filter(({ url }) => url !== "")) {
    URL.revokeObjectURL(url);
  }
}

/** Local images by the id of the stored attachment. Shown until the thumbnail is loaded. */
const standIns = new Map<string, string>();

registerClearableCache(() => {
  for (const attachmentId of standIns.keys()) {
    releaseStandIn(attachmentId);
  }
});

/** The service lists a message's files in the order in which they were uploaded. */
export function handOverPreviews(previews: readonly FileAttachment[], stored: readonly FileAttachment[]): void {
  for (const [index, preview] of previews.entries()) {
    const attachment = stored[index];
    if (attachment && preview.url) {
      standIns.set(attachment.id, preview.url);
    } else {
      releaseLocalPreviews([preview]);
    }
  }
}

export const standInFor = (attachmentId: string): string | undefined => standIns.get(attachmentId);

export function releaseStandIn(attachmentId: string): void {
  releaseLocalPreviews([{ url: standIns.get(attachmentId) ?? "" }]);
  standIns.delete(attachmentId);
}
