import { getUserErrorMessage } from "../errors/user-messages";
import { resolveUploadFileMimeType, type UploadFile } from "../files/upload-rules";

export const SUPPORT_TICKET_ALLOWED_MIME_TYPES = [
  "text/plain",
  "application/json",
  "image/png",
  "image/jpeg",
  "image/webp",
  "application/pdf",
  "application/zip",
] as const;
const allowedMimeTypes: ReadonlySet<string> = new Set(SUPPORT_TICKET_ALLOWED_MIME_TYPES);

export const SUPPORT_TICKET_MAX_ATTACHMENTS_PER_MESSAGE = 5;
const MAX_MEGABYTES = 5;

export const isSupportTicketMimeAllowed = (mimeType: string): boolean => allowedMimeTypes.has(mimeType);
export const isSupportTicketAttachmentTooLarge = (sizeBytes: number): boolean =>
  sizeBytes > MAX_MEGABYTES * 1024 * 1024;
export const formatSupportTicketMaxAttachmentSizeLabel = (): string => `${MAX_MEGABYTES} MB`;

/** Returns the reason why the file can't be attached, or null. */
export function validateSupportTicketAttachmentFile(file: UploadFile): string | null {
  if (!isSupportTicketMimeAllowed(resolveUploadFileMimeType(file))) {
    return "That file type is not supported for support attachments.";
  }
  return isSupportTicketAttachmentTooLarge(file.size)
    ? getUserErrorMessage("SUPPORT_TICKET_ATTACHMENT_TOO_LARGE")
    : null;
}

export const canAddSupportTicketAttachments = (existingCount: number, addedCount: number): boolean =>
  existingCount + addedCount <= SUPPORT_TICKET_MAX_ATTACHMENTS_PER_MESSAGE;
