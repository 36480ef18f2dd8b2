import { clamp } from "../common/clamp";

/** The current progress of an upload or download. The same progress may be reported twice. */
export interface TransferProgress {
  kind: "upload" | "download";
  filename: string;
  /** The task or other item that the file is uploaded to. */
  taskId?: string;
  noteId?: string;
  messageId?: string;
  /** In bytes. For uploads, this includes the whole request body. */
  transferred: number;
  /** 0 if the size is unknown. */
  total: number;
  /** An upload stays at 99 until the service has answered. */
  percent: number;
}

export const ATTACHMENT_UPLOAD_CANCELLED_CODE = "ATTACHMENT_UPLOAD_CANCELLED";

export function taskTransferPercent(transferred: number, total: number): number {
  if (total <= 0) {
    return transferred > 0 ? 100 : 0;
  }
  return clamp((transferred / total) * 100, 0, 100);
}
