import { clamp } from "../common/clamp";

/** How far a file has got. Every record is the latest state of its transfer; the same one may arrive twice. */
export interface TransferProgress {
  kind: "upload" | "download";
  filename: string;
  /** What an upload belongs to, where it belongs to one thing. */
  taskId?: string;
  noteId?: string;
  messageId?: string;
  /** In bytes; an upload counts its whole request body. */
  transferred: number;
  /** 0 while the size is unknown. */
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
