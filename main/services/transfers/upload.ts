import { ATTACHMENT_UPLOAD_CANCELLED_CODE, type TransferProgress, taskTransferPercent } from "@shared/files/transfer";
import type { z } from "zod";
import { ApiClientError } from "../../api/api-client-error";
import { readFailure, rethrowBrokenTransfer } from "./failure";
import { createMultipartUploadBody } from "./multipart";
import type { FileToSend } from "./sent-file";

export type Progress = Pick<TransferProgress, "transferred" | "total" | "percent">;

/** The running upload. There is only one at a time. */
let active: AbortController | null = null;

export function cancelActiveAttachmentUpload(): void {
  active?.abort();
}

/** Cancels the running upload and starts this one. `upload` may try more than once. */
export async function runAsActiveUpload<Answer>(upload: (signal: AbortSignal) => Promise<Answer>): Promise<Answer> {
  cancelActiveAttachmentUpload();
  const own = new AbortController();
  active = own;
  try {
    return await upload(own.signal);
  } catch (failure) {
    throw own.signal.aborted ? new ApiClientError("Upload cancelled", ATTACHMENT_UPLOAD_CANCELLED_CODE, 0) : failure;
  } finally {
    // A newer upload may have replaced this one.
    if (active === own) {
      active = null;
    }
  }
}

/** Sends a file while reading it. Progress counts the whole body and stays at 99 % until the service has answered. */
export async function postMultipartUpload<Schema extends z.ZodType>(
  url: string,
  token: string | null,
  file: FileToSend,
  schema: Schema,
  report: (progress: Progress) => void,
  signal: AbortSignal,
): Promise<z.output<Schema>> {
  const { body, total, contentType } = await createMultipartUploadBody(
    file,
    (transferred, total) =>
      report({ transferred, total, percent: Math.min(99, taskTransferPercent(transferred, total)) }),
    signal,
  );
  const request = {
    method: "POST",
    headers: { "Content-Type": contentType, ...(token && { Authorization: `Bearer ${token}` }) },
    body,
    duplex: "half",
    signal,
    // Together, these two keep the runtime from storing the body in case it has to be sent again.
    redirect: "error",
    window: null,
  } as const;
  const response = await fetch(url, request).catch(rethrowBrokenTransfer);
  if (!response.ok) {
    throw await readFailure(response, token);
  }
  const answer: unknown = await response.json().catch(() => undefined);
  signal.throwIfAborted();
  report({ transferred: total, total, percent: 100 });
  return schema.parse(answer);
}
