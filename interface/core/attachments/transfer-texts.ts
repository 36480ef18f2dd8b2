import { clamp } from "@shared/common/clamp";
import type { TransferProgress } from "@shared/files/transfer";
import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import type { AttachmentUploadQueueItem } from "./upload-queue";

export const DEFAULT_ATTACHMENT_HINT = msg("Images up to 25 MB · Video up to 100 MB · Other files up to 10 MB");

const STATUS_LABELS = {
  pending: msg("Pending"),
  processing: msg("Finishing…"),
  done: msg("Done"),
  failed: msg("Failed"),
  cancelled: msg("Cancelled"),
};

export const attachmentUploadQueueItemLabel = ({ status, percent }: AttachmentUploadQueueItem): string =>
  status === "uploading" ? `${Math.round(percent)}%` : t(STATUS_LABELS[status]);

const NO_BREAK_SPACE = "\u00a0";

function megabytes(bytes: number): string {
  const amount = bytes / 1024 / 1024;
  return `${amount.toFixed(amount >= 100 ? 0 : 1)} MB`;
}

/** The percentage has a fixed width, so that the text behind it doesn't move. */
export function formatAttachmentTransferDetail({ percent, transferred, total }: TransferProgress): string {
  const share = `${Math.round(clamp(percent, 0, 100))}%`.padStart(4, NO_BREAK_SPACE);
  if (total > 0) {
    return `${share} · ${megabytes(transferred)} / ${megabytes(total)}`;
  }
  return `${share} · ${transferred > 0 ? megabytes(transferred) : "…"}`;
}

export function transferLabel(progress: TransferProgress): string {
  const detail = formatAttachmentTransferDetail(progress).replaceAll(NO_BREAK_SPACE, " ");
  return `${progress.kind === "upload" ? t("Uploading") : t("Downloading")} ${progress.filename}, ${detail}`;
}
