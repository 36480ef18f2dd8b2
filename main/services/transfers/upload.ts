import { ATTACHMENT_UPLOAD_CANCELLED_CODE, type TransferProgress, taskTransferPercent } from "@shared/files/transfer";
import type { z } from "zod";
import { ApiClientError } from "../../api/api-client-error";
import { readFailure } from "./failure";
import { createMultipartUploadBody } from "./multipart";
import type { FileToSend } from "./sent-file";

export type Progress = Pick<TransferProgress, "transferred" | "total" | "percent">;

/** The one upload that may run. */
let active: AbortController | null = null;

function beginAttachmentUploadSession(): AbortSignal {
  active?.abort();
  active = new AbortController();
  return active.signal;
}

export function cancelActiveAttachmentUpload(): void {
  active?.abort();
}

/** A newer upload may have taken the place already. */
function endAttachmentUploadSession(signal: AbortSignal): void {
  if (active?.signal === signal) {
    active = null;
  }
}

/** Streams the file. What counts is the whole body, and nothing is complete before the service has answered. */
export async function postMultipartUpload<Schema extends z.ZodType>(
  url: string,
  token: string | null,
  file: FileToSend,
  schema: Schema,
  report: (progress: Progress) => void,
): Promise<z.output<Schema>> {
  const signal = beginAttachmentUploadSession();
  try {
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
      // Together these two keep the runtime from holding on to all that was sent, in case it had to send it again.
      redirect: "error",
      window: null,
    } as const;
    const response = await fetch(url, request);
    if (!response.ok) {
      throw await readFailure(response, token);
    }
    const answer: unknown = await response.json().catch(() => undefined);
    signal.throwIfAborted();
    report({ transferred: total, total, percent: 100 });
    return schema.parse(answer);
  } catch (failure) {
    throw signal.aborted ? new ApiClientError("Upload cancelled", ATTACHMENT_UPLOAD_CANCELLED_CODE, 0) : failure;
  } finally {
    endAttachmentUploadSession(signal);
  }
}
