import { type FileAttachment, isAttachmentMediaMime, isImageMime, isVideoMime } from "@shared/files/attachments";
import type { RdIconName } from "../../kit/rd-icon";

export type FetchPreviewBytes = (url: string) => Promise<Uint8Array>;

export function attachmentIcon(mimeType: string): RdIconName {
  if (isImageMime(mimeType)) {
    return "image";
  }
  return isVideoMime(mimeType) ? "video" : "file";
}

/**
 * A tiny SVG image can stop the window for minutes, so the browser must not draw one. It also takes a file for SVG whose
 * type is "image/png,image/svg+xml".
 */
export const isDrawableImage = (mimeType: string): boolean => /^image\/[\w.-]+$/i.test(mimeType);

export const isPreviewableAttachment = ({ mimeType }: FileAttachment): boolean => isAttachmentMediaMime(mimeType);

/** Whether the file is still being uploaded. Images then have a "blob:" address, other files none. */
export const isLocalAttachment = ({ url }: Pick<FileAttachment, "url">): boolean =>
  url === "" || url.startsWith("blob:");

/** Stored files can only be fetched with the session's token, so an `<img>` can't load them by address. */
export const fetchAttachmentBlob = async (
  { url, mimeType }: Pick<FileAttachment, "url" | "mimeType">,
  fetchBytes: FetchPreviewBytes,
): Promise<Blob> => {
  const bytes = new Uint8Array(await fetchBytes(url));
  // Without its type, the browser doesn't draw an SVG image, but it still recognises the others.
  return new Blob([bytes], { type: isImageMime(mimeType) && !isDrawableImage(mimeType) ? "" : mimeType });
};
