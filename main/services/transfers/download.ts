import { open } from "node:fs/promises";
import { pipeline } from "node:stream/promises";
import { taskTransferPercent } from "@shared/files/transfer";
import { ApiClientError } from "../../api/api-client-error";
import { fetchFromService } from "../../api/system-network";
import { replaceFile } from "../../base/replace-file";
import { readFailure, rethrowBrokenTransfer } from "./failure";
import { markAsDownloaded } from "./mark-download";
import type { Progress } from "./upload";

async function request(url: string, token: string | null): Promise<Response> {
  const headers = new Headers(token ? { Authorization: `Bearer ${token}` } : {});
  const response = await fetchFromService(url, { headers }).catch(rethrowBrokenTransfer);
  if (!response.ok) {
    throw await readFailure(response, token);
  }
  return response;
}

export async function fetchAttachmentBytes(url: string, token: string | null): Promise<Uint8Array> {
  const response = await request(url, token);
  return new Uint8Array(await response.arrayBuffer().catch(rethrowBrokenTransfer));
}

export async function downloadAttachmentWithProgress(
  url: string,
  token: string | null,
  filePath: string,
  report: (progress: Progress) => void,
): Promise<void> {
  const { headers, body, status } = await request(url, token);
  const length = Number(headers.get("content-length")) || 0;
  report({ transferred: 0, total: length, percent: 0 });
  if (!body) {
    throw new ApiClientError("Download failed", "REQUEST_FAILED", status);
  }
  let transferred = 0;
  async function* count(chunks: AsyncIterable<Uint8Array>) {
    try {
      for await (const chunk of chunks) {
        transferred += chunk.length;
        const total = length || transferred;
        report({ transferred, total, percent: taskTransferPercent(transferred, total) });
        yield chunk;
      }
    } catch (failure) {
      rethrowBrokenTransfer(failure);
    }
  }
  await replaceFile(filePath, async (partial) => {
    // Opened first: a stream that fails while it opens its file would create it after it was removed.
    const file = await open(partial, "wx");
    await pipeline(body, count, file.createWriteStream());
    // The mark moves with the file, so nobody can open it under its own name without the system's question.
    await markAsDownloaded(partial);
  });
  const total = length || transferred;
  report({ transferred: total, total, percent: 100 });
}
