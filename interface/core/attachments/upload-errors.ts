import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { formatUploadFileMaxSizeLabel, isUploadFileTooLarge, type UploadFile } from "@shared/files/upload-rules";
import { msg } from "@shared/i18n/msg";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { formatStorageBytes } from "../../kit/byte-sizes";

export const ATTACHMENT_NOT_SAVED_MESSAGE = msg("Attachment could not be saved");

export const isTaskAttachmentTooLarge = isUploadFileTooLarge;

export function taskAttachmentTooLargeMessage(file?: UploadFile): string {
  const message = t(getUserErrorMessage("ATTACHMENT_TOO_LARGE"));
  return file ? `${message} ${t("Maximum size is {{size}}.", { size: formatUploadFileMaxSizeLabel(file) })}` : message;
}

/** Don't call this if the user has cancelled the upload. */
export function resolveAttachmentUploadErrorMessage(
  file: UploadFile,
  failure: unknown,
  fallback: string = ATTACHMENT_NOT_SAVED_MESSAGE,
): string {
  const { code, details } = normalizeAuthIpcError(failure);
  if (code === "ATTACHMENT_TOO_LARGE") {
    return isUploadFileTooLarge(file) ? taskAttachmentTooLargeMessage(file) : buildServerRejectionMessage(details);
  }
  return code === "ATTACHMENT_TYPE_NOT_ALLOWED" ? t(getUserErrorMessage(code)) : resolveErrorMessage(failure, fallback);
}

function buildServerRejectionMessage(details: Record<string, unknown> | undefined): string {
  const maxBytes = details?.maxBytes;
  return typeof maxBytes === "number" && Number.isFinite(maxBytes) && maxBytes > 0
    ? t("This file is over the {{size}} upload limit. Try a smaller file.", { size: formatStorageBytes(maxBytes) })
    : t("This file couldn't be uploaded. Try a smaller file, or try again later.");
}
