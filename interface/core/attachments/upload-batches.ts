import type { TransferProgress } from "@shared/files/transfer";
import { createStateCell, useStateCell } from "../../base/state-cell";
import { registerClearableCache } from "../../data/client-caches";
import { registerUnsavedWork } from "../../data/pending-writes";
import {
  type AttachmentUploadOptions,
  type AttachmentUploadQueue,
  type AttachmentUploadRuntime,
  queueAttachmentUpload,
} from "./upload-queue";

export interface UploadBatch {
  id: number;
  /** Identifies the panels that show the batch. */
  place: string;
  queue: AttachmentUploadQueue;
  runtime: AttachmentUploadRuntime;
}

/** Running uploads. They continue when their panel is closed, and appear again when it is opened. */
const running = createStateCell<{ batches: readonly UploadBatch[] }>({ batches: [] });
let batchCount = 0;

registerUnsavedWork(() => running.get().batches.length > 0);
// Drop the waiting files. They would be uploaded in the next account's name.
registerClearableCache(() => {
  for (const { runtime } of running.get().batches) {
    void runtime.cancel();
  }
  running.set({ batches: [] });
});

export const useUploadBatches = (place: string): UploadBatch[] =>
  useStateCell(running).batches.filter((batch) => batch.place === place);

interface UploadBatchOptions
  extends Pick<
    AttachmentUploadOptions,
    "onUpload" | "onCancelUpload" | "onError" | "stopsAtFailure" | "failureMessage"
  > {
  /** For batches whose panel doesn't receive the progress itself. */
  onTransferProgress?: (listener: (progress: TransferProgress) => void) => () => void;
}

/** The batch keeps using its own `onUpload`, so that the files reach the item they were chosen for. */
export function startUploadBatch(
  place: string,
  files: readonly File[],
  { onTransferProgress, ...options }: UploadBatchOptions,
): Promise<void> {
  const id = ++batchCount;
  let runtime: AttachmentUploadRuntime | null = null;
  const stopHearing = onTransferProgress?.((progress) => runtime?.handleTransferProgress(progress));
  return queueAttachmentUpload(files, {
    ...options,
    onRuntimeReady(ready) {
      runtime = ready;
    },
    onQueueChange(queue) {
      const own = queue && runtime ? [{ id, place, queue, runtime }] : [];
      const others = running.get().batches.filter((batch) => batch.id !== id);
      running.set({ batches: [...others, ...own].sort((one, other) => one.id - other.id) });
    },
  }).finally(stopHearing);
}
