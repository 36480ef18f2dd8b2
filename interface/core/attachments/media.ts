import { type FileAttachment, isAttachmentMediaMime, isImageMime, isVideoMime } from "@shared/files/attachments";
import type { RdIconName } from "../../kit";

export type FetchPreviewBytes = (url: string) => Promise<Uint8Array>;

export function attachmentIcon(mimeType: string): RdIconName {
  if (isImageMime(mimeType)) {
    return "image";
  }
  return isVideoMime(mimeType) ? "video" : "file";
}

export const isPreviewableAttachment = ({ mimeType }: FileAttachment): boolean => isAttachmentMediaMime(mimeType);

/** A file that is still being sent: an image has a "blob:" address, any other none. The bridge can fetch neither. */
export const isLocalAttachment = ({ url }: Pick<FileAttachment, "url">): boolean =>
  url === "" || url.startsWith("blob:");

/** Stored files need the session's token, so no element can load one by its address. */
export const fetchAttachmentBlob = async (
  { url, mimeType }: Pick<FileAttachment, "url" | "mimeType">,
  fetchBytes: FetchPreviewBytes,
): Promise<Blob> => new Blob([new Uint8Array(await fetchBytes(url))], { type: mimeType });
