import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { ATTACHMENT_UPLOAD_CANCELLED_CODE, type TransferProgress, taskTransferPercent } from "@shared/files/transfer";
import {
  formatUploadFileMaxSizeLabel,
  isUploadFileTooLarge,
  isUploadFileTypeAllowed,
} from "@shared/files/upload-rules";
import { t } from "../../base/i18n";
import { subscribeSessionRecovery } from "../../data/session-buses";
import { resolveAttachmentUploadErrorMessage } from "./upload-errors";

export interface AttachmentUploadQueueItem {
  id: string;
  filename: string;
  totalBytes: number;
  transferredBytes: number;
  percent: number;
  /** "processing" means that the file has been sent and the service has not answered yet. */
  status: "pending" | "uploading" | "processing" | "done" | "failed" | "cancelled";
}

export interface AttachmentUploadQueue {
  items: readonly AttachmentUploadQueueItem[];
  /** Null while the batch waits for an earlier one. */
  activeIndex: number | null;
}

export interface AttachmentUploadRuntime {
  handleTransferProgress: (progress: TransferProgress) => void;
  cancel: () => Promise<void>;
}

export interface AttachmentUploadOptions {
  onUpload: (file: File) => Promise<unknown>;
  /** An empty message removes the previous one. `failure` is missing if the file was refused without being sent. */
  onError: (message: string, failure?: unknown) => void;
  /** Stops after the first file that fails or is refused. */
  stopsAtFailure?: boolean | undefined;
  /** Used if the error has no message of its own. */
  failureMessage?: string | undefined;
  /** Called with null when the batch has ended. */
  onQueueChange: (queue: AttachmentUploadQueue | null) => void;
  onCancelUpload?: (() => Promise<unknown>) | undefined;
  onRuntimeReady?: (runtime: AttachmentUploadRuntime | null) => void;
}

/** The main process cancels an upload when another one starts. So the batches of all screens run one after another. */
let earlierBatches: Promise<unknown> = Promise.resolve();

/**
 * Uploads files one after another and reports errors through `onError`. Continues after an error unless
 * `stopsAtFailure` is set.
 */
export async function queueAttachmentUpload(chosen: readonly File[], options: AttachmentUploadOptions): Promise<void> {
  const firstRefused = options.stopsAtFailure ? chosen.findIndex(refusalOf) : -1;
  const files = firstRefused === -1 ? chosen : chosen.slice(0, firstRefused + 1);
  const accepted = files.filter((file) => !refusalOf(file));
  let lastError = files.map(refusalOf).findLast(Boolean);
  if (accepted.length > 0) {
    options.onError("");
    const batch = runBatch(accepted, earlierBatches, {
      ...options,
      onError(message, failure) {
        lastError = null;
        options.onError(message, failure);
      },
    });
    earlierBatches = Promise.allSettled([earlierBatches, batch]).then(() => {});
    await batch;
  }
  // Repeat the last error at the end, so that a missing file isn't overlooked.
  if (lastError) {
    options.onError(lastError);
  }
}

function refusalOf(file: File): string | null {
  if (!isUploadFileTypeAllowed(file)) {
    return t(getUserErrorMessage("ATTACHMENT_TYPE_NOT_ALLOWED"));
  }
  return isUploadFileTooLarge(file)
    ? t("That file is too large. Maximum size is {{label}}.", { label: formatUploadFileMaxSizeLabel(file) })
    : null;
}

async function runBatch(files: readonly File[], turn: Promise<unknown>, options: AttachmentUploadOptions) {
  const { onUpload, onError, onQueueChange, onCancelUpload, onRuntimeReady, stopsAtFailure, failureMessage } = options;
  let queue: AttachmentUploadQueue = { items: files.map(pendingItem), activeIndex: null };
  let isCancelled = false;
  let stopWaiting = () => {};
  let stopRepeating = () => {};
  const publish = (next: AttachmentUploadQueue) => {
    queue = next;
    onQueueChange(next);
  };

  onRuntimeReady?.({
    handleTransferProgress(progress) {
      const next = applyAttachmentUploadTransferProgress(queue, progress);
      if (next !== queue) {
        publish(next);
      }
    },
    async cancel() {
      if (isCancelled) {
        return;
      }
      isCancelled = true;
      stopWaiting();
      // Until it is this batch's turn, the progress belongs to another upload.
      const isSending = isUnderWay(getActiveAttachmentUploadItem(queue));
      if (isSending) {
        publish(markRestCancelled(queue));
        const cancelUpload = async () => {
          await onCancelUpload?.().catch(() => {});
        };
        // Refused while the device is offline, but the upload may go on once it is back.
        stopRepeating = subscribeSessionRecovery(cancelUpload);
        await cancelUpload();
      }
    },
  });
  publish(queue);
  await new Promise<void>((resolve) => {
    stopWaiting = resolve;
    void turn.then(stopWaiting);
  });

  for (const [activeIndex, file] of files.entries()) {
    if (isCancelled) {
      break;
    }
    publish(changeActiveItem({ ...queue, activeIndex }, { status: "uploading" }));
    try {
      await onUpload(file);
      publish(changeActiveItem(queue, { status: "done" }));
    } catch (failure) {
      if (isCancelled || normalizeAuthIpcError(failure).code === ATTACHMENT_UPLOAD_CANCELLED_CODE) {
        publish(markRestCancelled(queue));
        break;
      }
      publish(changeActiveItem(queue, { status: "failed" }));
      onError(resolveAttachmentUploadErrorMessage(file, failure, failureMessage), failure);
      if (stopsAtFailure) {
        break;
      }
    }
  }
  stopRepeating();
  onRuntimeReady?.(null);
  onQueueChange(null);
}

const pendingItem = ({ name, size }: File, index: number): AttachmentUploadQueueItem => ({
  id: `${index}:${name}`,
  filename: name,
  totalBytes: size,
  transferredBytes: 0,
  percent: 0,
  status: "pending",
});

const changeActiveItem = (queue: AttachmentUploadQueue, change: Partial<AttachmentUploadQueueItem>) => ({
  ...queue,
  items: queue.items.map((item, index) => (index === queue.activeIndex ? { ...item, ...change } : item)),
});

const markRestCancelled = (queue: AttachmentUploadQueue): AttachmentUploadQueue => ({
  ...queue,
  items: queue.items.map((item) =>
    item.status === "done" || item.status === "failed"
      ? item
      : { ...item, status: "cancelled", percent: 0, transferredBytes: 0 },
  ),
});

export const isUnderWay = (item: AttachmentUploadQueueItem | undefined): boolean =>
  item?.status === "uploading" || item?.status === "processing";

export const getActiveAttachmentUploadItem = ({ items, activeIndex }: AttachmentUploadQueue) =>
  activeIndex === null ? undefined : items[activeIndex];

export const countAttachmentUploadQueueSummary = ({ items, activeIndex }: AttachmentUploadQueue) => ({
  total: items.length,
  completed: items.filter(({ status }) => status === "done").length,
  position: activeIndex === null ? items.length : activeIndex + 1,
});

/**
 * Updates the progress. Stays below 100 %, since a file only counts as done when the service has answered. Events may
 * arrive twice or late.
 */
export function applyAttachmentUploadTransferProgress(
  queue: AttachmentUploadQueue,
  { kind, filename, transferred, total }: TransferProgress,
): AttachmentUploadQueue {
  const item = getActiveAttachmentUploadItem(queue);
  if (kind !== "upload" || item?.filename !== filename || !isUnderWay(item)) {
    return queue;
  }
  const totalBytes = total > 0 ? total : item.totalBytes;
  return changeActiveItem(queue, {
    totalBytes,
    transferredBytes: transferred,
    percent: Math.min(99, taskTransferPercent(transferred, totalBytes)),
    status: totalBytes > 0 && transferred >= totalBytes ? "processing" : "uploading",
  });
}
