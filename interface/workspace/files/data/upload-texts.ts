import { t } from "../../../base/i18n";
import { formatAttachmentTransferDetail } from "../../../core/attachments/transfer-texts";
import type { TeamUploadProgress } from "./uploads";

export const uploadHeadline = ({ fileIndex, fileCount }: TeamUploadProgress): string =>
  fileCount > 1
    ? t("Uploading {{position}} of {{total}}", { position: fileIndex, total: fileCount })
    : t("Uploading file");

export const uploadTitle = (progress: TeamUploadProgress): string =>
  `${uploadHeadline(progress)} · ${progress.fileName}`;

export const uploadDetail = ({ fileName, ...progress }: TeamUploadProgress): string =>
  formatAttachmentTransferDetail({ kind: "upload", filename: fileName, ...progress });

/** A short text for the button. */
export function uploadButtonLabel(progress: TeamUploadProgress): string {
  const percent = Math.round(progress.percent);
  if (progress.fileCount > 1) {
    return uploadHeadline(progress);
  }
  return `${t("Uploading")} ${percent > 0 ? `${percent}%` : progress.fileName}`;
}
